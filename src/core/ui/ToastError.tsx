import { Banner, type BannerProps } from './Banner';

export const ToastError = (props: BannerProps) => <Banner {...props} background="red" />;
