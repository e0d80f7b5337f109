import type { ComponentType } from 'react';
import { Notifier } from 'react-native-notifier';
import { calm, isLessMotion } from '../theme/motion';
import type { BannerProps } from './Banner';
import { ToastSuccess } from './ToastSuccess';

type Options = { durationMs?: number; Body?: ComponentType<BannerProps> };

/** Green, unless another body is named. */
export function showBanner(
  title: string,
  description: string,
  { durationMs = 8000, Body = ToastSuccess }: Options = {},
) {
  const animationDuration = isLessMotion() ? 0 : calm;
  Notifier.showNotification({ title, description, duration: durationMs, animationDuration, Component: Body });
}
