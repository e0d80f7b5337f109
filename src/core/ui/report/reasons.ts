import type { TextKey } from '@/i18n/texts';
import type { ReportRequest } from './sendReport';

const ofOpinion: TextKey[] = [
  'report:reportOpinion.sexualContent',
  'report:reportOpinion.violent',
  'report:reportOpinion.hateful',
  'report:reportOpinion.harassment',
  'report:reportOpinion.harmful',
  'report:reportOpinion.childAbuse',
  'report:reportOpinion.infrigeRight',
  'report:reportOpinion.terrorism',
  'report:reportOpinion.spam',
  'report:other',
];

const ofComment: TextKey[] = [
  'report:reportComment.commercial',
  'report:reportComment.sexual',
  'report:reportComment.childAbuse',
  'report:reportComment.hateSpeech',
  'report:reportComment.harassment',
  'report:other',
];

export const reasons: Record<ReportRequest['type'], TextKey[]> = {
  opinion: ofOpinion,
  comment: ofComment,
  conversation: ofComment,
};
