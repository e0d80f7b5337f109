import { Banner, type BannerProps } from './Banner';

export const ToastSuccess = (props: BannerProps) => <Banner {...props} background="green" />;
