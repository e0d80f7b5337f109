import { space, TARGET } from '@/core/theme/size';
import { formList } from '@/core/ui/keyboard';

/** A list in whose rows one comments. Beneath the cursor it leaves room for the buttons, or the first people to mention. */
export const CommentedList = formList(3 * TARGET + space.l);
