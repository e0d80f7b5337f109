import type { ElementType } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

type Props = ScrollViewProps & { ScrollViewComponent?: ElementType };

const follow = () => {};

/** The library's stand-in, and what that leaves out: the scroll view to follow may be one's own. */
module.exports = {
  ...jest.requireActual('react-native-keyboard-controller/jest'),
  KeyboardAwareScrollView: ({ ScrollViewComponent = ScrollView, ...props }: Props) => (
    <ScrollViewComponent ref={follow} {...props} />
  ),
};
