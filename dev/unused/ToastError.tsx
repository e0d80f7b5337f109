/*
 * Renders a red Banner; `background` follows the spread, so callers can't override it.
 */
import { Banner, type BannerProps } from '@/core/ui/Banner';

export const ToastError = (props: BannerProps) => <Banner {...props} background="red" />;
