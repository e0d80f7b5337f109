import { useWindowDimensions } from 'react-native';

/** How many times as large as designed `Text` is drawn on this phone. */
export const useTextScale = () => Math.min(Math.max(useWindowDimensions().fontScale, 1), 1.5);

/** Words beside words, as on two buttons, would cut each other: they stand one above the other. */
export const useIsTextLarge = () => useTextScale() > 1.1;
