import type { OpinionSource } from '@/core/navigation/routes';

/** What the screen knows and the record doesn't. */
export type CardSetting = {
  /** The list that it stands in, or that its detail was opened from. It decides what is offered, never where a change goes. */
  sourceFrom?: OpinionSource;
  /** On the opinion's own screen. */
  isDetail?: boolean;
  /** The viewer's role in the agora whose list this is. */
  role?: number;
  /** The viewer has muted the author whose profile this is. */
  isUserMuted?: boolean;
};

export type HeaderSetting = CardSetting & {
  /** Of the source inside a re-share. */
  is_share_opinion?: boolean;
};
