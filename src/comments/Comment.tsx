import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { Text } from '@/core/ui/Text';

type Props = {
  opinion: OpinionRecord;
  comment: CommentRecord;
  /** The viewer's role in the opinion's agora, where the list knows it. */
  role?: number;
};

/** One comment, suggestion or reply. */
export function Comment({ comment }: Props) {
  return <Text>{comment.com_text}</Text>;
}
