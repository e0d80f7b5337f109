/*
 * Renders an orange Banner, whatever background the props may contain.
 */
import { Banner, type BannerProps } from '@/core/ui/Banner';

export const ToastWarning = (props: BannerProps) => <Banner {...props} background="orange" />;
