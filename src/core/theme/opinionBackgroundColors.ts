/** As an opinion's `sond_background`: a plain caption, in the dark too. */
export const NO_BACKGROUND = '#FFFFFF';

/** In French and English, for those who don't see them. */
export const backgroundNames = {
  [NO_BACKGROUND]: ['Sans fond', 'No background'],
  '#0F056B': ['Bleu nuit', 'Midnight blue'],
  '#D60707': ['Rouge', 'Red'],
  '#800080': ['Violet', 'Purple'],
  '#087DE5': ['Bleu', 'Blue'],
  '#07B53C': ['Vert', 'Green'],
  '#800000': ['Bordeaux', 'Maroon'],
  '#D6636F': ['Rose', 'Pink'],
  '#FF5733': ['Corail', 'Coral'],
  '#FFA500': ['Orange', 'Orange'],
} as const;

export type BackgroundColor = keyof typeof backgroundNames;

/** What a caption can be written on, in the order offered. */
export const opinionBackgroundColors = Object.keys(backgroundNames) as BackgroundColor[];

/** A story is written in white. It starts on the first. */
export const storyBackgroundColors = opinionBackgroundColors.filter((color) => color !== NO_BACKGROUND);
