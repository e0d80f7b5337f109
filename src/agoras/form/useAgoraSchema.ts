import { useText } from '@/i18n/i18n';
import type { AgoraFields } from '../api';

export type AgoraTexts = Pick<AgoraFields, 'ago_title' | 'ago_presentation'>;

/** What is wrong with each text of an agora's form. Blanks alone pass. */
export function useAgoraSchema() {
  const text = useText();
  const required = (typed: string) => (typed ? undefined : text('agora:required'));
  return { ago_title: required, ago_presentation: required };
}
