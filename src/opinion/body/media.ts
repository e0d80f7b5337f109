import type { MediaItem, Tile } from '@/core/media/tiles/tile';
import type { Attachment, OpinionRecord } from '@/core/records/opinions';
import { radius, wp } from '@/core/theme/size';

const itemOf = (attachment: Attachment): MediaItem => ({
  sond_type: attachment.attach_type,
  sond_picture: attachment.attach_url,
  sond_thumbnail: attachment.attach_thumbnail,
  sond_width: attachment.attach_width,
  sond_height: attachment.attach_height,
  sond_size: attachment.attach_size,
  sond_duration: attachment.attach_duration,
  sond_extension: attachment.attach_extension,
});

type Main = MediaItem & Partial<Pick<OpinionRecord, 'sond_activity'>>;

/** A new profile picture or cover is a picture, whether or not its record says so. */
const mainItem = (main: Main): MediaItem =>
  main.sond_activity === 'UPDATE_PROFILE_PICTURE' || main.sond_activity === 'UPDATE_COVER_PICTURE'
    ? { ...main, sond_type: 'image' }
    : main;

/** The pictures and videos of an opinion, the main one first. */
export const visualMedia = (main: Main, attachments: Attachment[]): MediaItem[] =>
  [mainItem(main), ...attachments.map(itemOf)].filter(
    ({ sond_picture, sond_type }) => !!sond_picture && (sond_type === 'image' || sond_type === 'video'),
  );

export type SoundClip = { uri: string; title: string | null };

/** Each that is drawn is loaded. What was sent by hand may hold hundreds. */
const MOST_SOUNDS = 7;

/** Its own clip, and that of a re-share, which travels as an attachment. */
export const sounds = ({ sond_audio, sond_filename }: OpinionRecord, attachments: Attachment[]): SoundClip[] =>
  [
    { uri: sond_audio ?? '', title: sond_filename },
    ...attachments
      .filter(({ attach_type }) => attach_type === 'audio')
      .map(({ attach_url, attach_filename }) => ({ uri: attach_url ?? '', title: attach_filename })),
  ]
    .filter(({ uri }) => uri.includes('http'))
    .slice(0, MOST_SOUNDS);

/** By the number of tiles: how many stand in the left column, and how high both columns are. */
const layouts: Record<number, { left: number; height: number } | undefined> = {
  2: { left: 1, height: 300 },
  3: { left: 1, height: 300 },
  4: { left: 2, height: 400 },
  5: { left: 2, height: 402 },
  6: { left: 3, height: 540 },
  7: { left: 3, height: 600 },
};

type Placed = Pick<Tile, 'height' | 'style'> & { attachment: MediaItem };

function column(items: MediaItem[], height: number, side: 'Left' | 'Right'): Placed[] {
  return items.map((attachment, index) => ({
    attachment,
    height: wp(height) / items.length,
    style: {
      [`borderTop${side}Radius`]: index === 0 ? radius.card : 0,
      [`borderBottom${side}Radius`]: index === items.length - 1 ? radius.card : 0,
    },
  }));
}

/** Two to seven items in two columns; no columns for any other number. */
export function columnsOf(items: MediaItem[]): Placed[][] {
  const layout = layouts[items.length];
  if (!layout) return [];
  const { left, height } = layout;
  return [column(items.slice(0, left), height, 'Left'), column(items.slice(left), height, 'Right')];
}
