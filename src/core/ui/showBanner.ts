import type { ComponentType } from 'react';
import type { Unsubscribe } from '@/platform/unsubscribe';
import type { BannerProps } from './Banner';
import { ToastSuccess } from './ToastSuccess';

type Options = {
  durationMs?: number;
  Body?: ComponentType<BannerProps>;
  /** Room above it, in which the screen still takes taps. */
  top?: number;
};
export type AskedBanner = BannerProps & Required<Options>;

const hosts = new Set<(banner: AskedBanner) => void>();

export function onBanner(show: (banner: AskedBanner) => void): Unsubscribe {
  hosts.add(show);
  return () => void hosts.delete(show);
}

/** Green, unless another body is named. */
export function showBanner(
  title: string,
  description: string,
  { durationMs = 8000, Body = ToastSuccess, top = 0 }: Options = {},
) {
  hosts.forEach((show) => show({ title, description, durationMs, Body, top }));
}
