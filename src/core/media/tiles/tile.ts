import type { ViewStyle } from 'react-native';

/** A picture or video. The fields are those of an opinion's main attachment, so an opinion can be passed too. */
export type MediaItem = {
  sond_type?: string | null;
  /** The address of the picture or video. */
  sond_picture?: string | null;
  sond_thumbnail?: string | null;
  sond_width?: number | null;
  sond_height?: number | null;
  sond_extension?: string | null;
  sond_size?: number | null;
  /** In seconds. */
  sond_duration?: number | null;
};

/** The size of a tile. It includes a small gap on all sides, so that tiles can be placed edge to edge. */
export type Tile = {
  width: number | '100%';
  height: number;
  /** The radius of the corners. */
  style?: Pick<ViewStyle, `border${'' | `${'Top' | 'Bottom'}${'Left' | 'Right'}`}Radius`>;
};
