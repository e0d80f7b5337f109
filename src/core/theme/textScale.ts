import { useWindowDimensions } from 'react-native';

/** The factor by which the user's text size enlarges `Text`, from 1 to 1.5. */
export const useTextScale = () => Math.min(Math.max(useWindowDimensions().fontScale, 1), 1.5);

/** If true, stack texts that are otherwise side by side, such as two buttons. */
export const useIsTextLarge = () => useTextScale() > 1.1;
