import { Placeholder } from '@/core/ui/Placeholder';

export function TransactionDetails() {
  return <Placeholder title="Transaction" />;
}
