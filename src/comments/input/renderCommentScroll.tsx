import type { ScrollViewProps } from 'react-native';
import { space, TARGET } from '@/core/theme/size';
import { ListScrollView } from '@/core/ui/keyboard';

/** Beneath a field it leaves room for its buttons, or the first people to mention. */
const ROOM = 3 * TARGET + space.l;

/** The `renderScrollComponent` of a list in whose rows one comments. */
export const renderCommentScroll = (props: ScrollViewProps) => <ListScrollView {...props} roomUnderField={ROOM} />;
