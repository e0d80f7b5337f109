import type { OpinionRecord } from '@/core/records/opinions';

type Props = {
  /** The card's own opinion. */
  opinion: OpinionRecord;
  onClose: () => void;
  /** "Share on my profile": its owner shows `ModalShareOpinion` in its place. `onClose` is not called then. */
  onReshare: () => void;
};

/** The ways to pass an opinion on. It is open for as long as it is mounted. */
export function SharedOpinion(_props: Props) {
  return null;
}
