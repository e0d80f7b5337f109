import type { OpinionRecord } from '@/core/records/opinions';
import { Text } from '@/core/ui/Text';

type Props = {
  opinion: OpinionRecord;
  /** In the preview of a re-share that is being written. */
  preview_share?: boolean;
  /** The source inside a re-share. */
  is_share_opinion?: boolean;
};

/** The middle of an opinion: caption, sound, poll and media. */
export function OpinionBody({ opinion }: Props) {
  return <Text>{opinion.sond_caption}</Text>;
}
