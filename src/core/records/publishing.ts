import type { Delivery } from '../api/delivery';
import type { AgoraRecord } from './agoras';

/**
 * The composer in which a new opinion is written. Each has its own draft: the composer of an agora (by its ago_id), the
 * tab "Opinion", and the composer that opens with content shared from another app.
 */
export type ComposerId = `${number}` | 'tab' | 'shared';

/** The part of a new opinion's draft that is stored on the phone. */
export type SavedDraft = {
  /** With its markup. */
  sond_caption: string;
  audienceChoice: 'Public' | 'Private' | 'Agora';
  selectedAgora: Pick<AgoraRecord, 'ago_id' | 'ago_title' | 'ago_private'> | null;
  /** As an ISO date. Null publishes at once. */
  publishingMoment: string | null;
  pollEnabled: boolean;
  /** The texts without their files. */
  choices: { [slot in `CHOICE_${1 | 2 | 3 | 4 | 5 | 6}`]?: string };
};

/** An item that the user has published, but that the server may not have yet. It is stored until the server has it. */
export type Unsent<Content extends object = object> = Delivery<string | number> & {
  id: string;
  kind: 'opinion' | 'edit' | 'share' | 'story' | 'picture' | 'comment';
  content: Content;
  /** A time in ms. Until then the item is sent automatically, afterwards only if the user retries. */
  until: number;
  /**
   * Identifies the content. Two opinions "Bonjour" have the same name, since a search on the server can't distinguish
   * them.
   */
  name?: string;
  /** How many other items with the same name the server has got since the first attempt. A search ignores as many. */
  identicalArrivals?: number;
};
