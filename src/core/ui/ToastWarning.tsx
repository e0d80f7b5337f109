import { Banner, type BannerProps } from './Banner';

export const ToastWarning = (props: BannerProps) => <Banner {...props} background="orange" />;
