import type { ScrollViewProps } from 'react-native';
import { space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { ListScrollView } from '@/core/ui/keyboard';

/** The space under the field for its buttons, or for the first mention suggestions. */
const ROOM = 3 * MIN_TOUCH_SIZE + space.l;

/** The `renderScrollComponent` for lists whose rows have a comment input. */
export const renderCommentScroll = (props: ScrollViewProps) => <ListScrollView {...props} roomUnderField={ROOM} />;
