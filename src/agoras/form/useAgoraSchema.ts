import { rule, type Rules } from '@/core/form/rules';
import type { AgoraFields } from '../api';

export type AgoraTexts = Pick<AgoraFields, 'ago_title' | 'ago_presentation'>;

const required = rule(Boolean, 'agora:required');

export const useAgoraSchema = (): Rules<AgoraTexts> => ({ ago_title: required, ago_presentation: required });
