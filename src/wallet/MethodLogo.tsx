import type { TransactionMethod } from '@/core/records/wallet';
import { radius, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Picture } from '@/core/ui/Picture';

export function MethodLogo({ method, size }: { method: TransactionMethod; size: number }) {
  const { line } = useTheme();
  return (
    <Picture
      uri={method.method_logo_url}
      label=""
      ratio={1}
      style={{ width: wp(size), borderRadius: radius.round, borderWidth: 1, borderColor: line }}
    />
  );
}
