/** An opinion with this `sond_background` has no background colour, in the dark theme too. */
export const NO_BACKGROUND = '#FFFFFF';

/** In French and English, for screen readers. */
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

/** The background colours for a caption, in the order shown. */
export const opinionBackgroundColors = Object.keys(backgroundNames) as BackgroundColor[];

/** Without white, since the text of a story is white. The first is the default. */
export const storyBackgroundColors = opinionBackgroundColors.filter((color) => color !== NO_BACKGROUND);
