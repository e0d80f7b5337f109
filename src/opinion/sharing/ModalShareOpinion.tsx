import type { OpinionRecord } from '@/core/records/opinions';

type Props = {
  /** The card's own opinion: of a re-share, the one that it carries is shared. */
  opinion: OpinionRecord;
  onClose: () => void;
};

/** The page on which a re-share is written. It is open for as long as it is mounted. */
export function ModalShareOpinion(_props: Props) {
  return null;
}
