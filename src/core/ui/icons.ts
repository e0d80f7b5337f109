import type { Glyph } from './Icon';

/** What several screens show and no icon is named after: one meaning keeps one icon. */
export const icons = {
  agora: { set: 'Ionicons', name: 'people-circle-outline' },
  sound: { set: 'MaterialIcons', name: 'multitrack-audio' },
} satisfies Record<string, Glyph>;
