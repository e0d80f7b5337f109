import type { Delivery } from '../api/delivery';
import type { AgoraRecord } from './agoras';

/** Where a new opinion is written: in an agora's composer, by its id, in the tab's, or with words of another app. */
export type DraftPlace = `${number}` | 'tab' | 'shared';

/** What outlives the app of a new opinion that is being written. */
export type SavedDraft = {
  /** With its markup. */
  sond_caption: string;
  audienceChoice: 'Public' | 'Private' | 'Agora';
  selectedAgora: Pick<AgoraRecord, 'ago_id' | 'ago_title' | 'ago_private'> | null;
  /** As an ISO date. Null publishes at once. */
  publishingMoment: string | null;
  pollEnabled: boolean;
  /** Its words alone. */
  choices: { [slot in `CHOICE_${1 | 2 | 3 | 4 | 5 | 6}`]?: string };
};

/** Something that was published on this phone, until the back end has it. */
export type Unsent<Content extends object = object> = Delivery<string | number> & {
  id: string;
  kind: 'opinion' | 'edit' | 'share' | 'story' | 'picture' | 'comment';
  content: Content;
  /** In ms. Till then it leaves by itself, afterwards only when the user says so again. */
  until: number;
  /** What can't be told apart bears one name. */
  name?: string;
  /** How many of its name have arrived since it first left. */
  later?: number;
};
