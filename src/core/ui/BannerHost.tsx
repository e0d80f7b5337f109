import { type ReactNode, useEffect, useRef, useState } from 'react';
import { NotifierRoot } from 'react-native-notifier';
import { SLIDE_MS, prefersReducedMotion } from '../theme/motion';
import { type BannerRequest, onBanner } from './showBanner';

/**
 * Renders banners over its children. The banner library is mounted only while a banner is shown: it always renders a
 * button, which screen readers would find although it is off screen.
 */
export function BannerHost({ children }: { children: ReactNode }) {
  const [banner, setBanner] = useState<BannerRequest | null>(null);
  const notifier = useRef<NotifierRoot>(null);
  useEffect(() => onBanner(setBanner), []);

  useEffect(() => {
    if (!banner) return;
    notifier.current?.showNotification({
      title: banner.title,
      description: banner.description,
      Component: banner.Body,
      containerStyle: { top: banner.top },
      duration: banner.durationMs,
      animationDuration: prefersReducedMotion() ? 0 : SLIDE_MS,
      onHidden: () => setBanner((latest) => (latest === banner ? null : latest)),
    });
  }, [banner]);

  return (
    <>
      {children}
      {banner && <NotifierRoot ref={notifier} omitGlobalMethodsHookup />}
    </>
  );
}
