import type { OpinionSource } from '@/core/navigation/routes';

/** Where the body of an opinion is shown. */
export type BodySetting = {
  /** The list that shows the opinion. Passed on to the detail screen. */
  sourceFrom?: OpinionSource;
  /** On the detail screen. */
  isDetail?: boolean;
  /** The opinion is shown inside a re-share. */
  is_share_opinion?: boolean;
  /** In the preview of the re-share page: without a poll or links to the detail screen. */
  preview_share?: boolean;
};
