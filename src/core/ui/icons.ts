import type { Glyph } from './Icon';

/** Icons that several screens use for the same concept. */
export const icons = {
  agora: { set: 'Ionicons', name: 'people-circle-outline' },
  sound: { set: 'MaterialIcons', name: 'multitrack-audio' },
} satisfies Record<string, Glyph>;
