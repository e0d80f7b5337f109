import type { ViewStyle } from 'react-native';

/** A picture or video as an opinion names its main one: the opinion itself is such an item. */
export type MediaItem = {
  sond_type?: string | null;
  /** The picture, or the video itself. */
  sond_picture?: string | null;
  sond_thumbnail?: string | null;
  sond_width?: number | null;
  sond_height?: number | null;
  sond_extension?: string | null;
  sond_size?: number | null;
  /** Seconds. */
  sond_duration?: number | null;
};

/** The place of a tile. It leaves a little of it free all round, so tiles can stand edge to edge. */
export type Tile = {
  width: number | '100%';
  height: number;
  /** Its corners. */
  style?: Pick<ViewStyle, `border${'' | `${'Top' | 'Bottom'}${'Left' | 'Right'}`}Radius`>;
};
