import type { OpinionSource } from '@/core/navigation/routes';

/** Where a body stands. */
export type BodySetting = {
  /** Handed on to the opinion's own screen. */
  sourceFrom?: OpinionSource;
  /** On that screen. */
  isDetail?: boolean;
  /** It is the source inside a re-share. */
  is_share_opinion?: boolean;
  /** In the preview of a re-share that is being written: without its poll, and it leads nowhere. */
  preview_share?: boolean;
};
