import type { OpinionSource } from '@/core/navigation/routes';

/** What a card needs to know about the screen that shows it. */
export type CardSetting = {
  /**
   * The list that shows the card, or from which its detail was opened. Decides which actions the card offers, and
   * whether an opened profile replaces the current one.
   */
  sourceFrom?: OpinionSource;
  /** On the detail screen. */
  isDetail?: boolean;
  /**
   * A row of a list delays its new comments while it is above the screen. The promoted opinion above the rows doesn't:
   * it would grow while Home scrolls past it to the user's own new opinion.
   */
  isRow?: boolean;
  /** The user's role in the agora whose list shows the card. */
  role?: number;
  /** On the profile of an author whom the user has muted. */
  isUserMuted?: boolean;
};

export type HeaderSetting = CardSetting & {
  /** The header belongs to the opinion inside a re-share. */
  is_share_opinion?: boolean;
};
