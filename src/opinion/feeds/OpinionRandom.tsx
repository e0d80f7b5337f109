import { Placeholder } from '@/core/ui/Placeholder';
import { useText } from '@/i18n/i18n';

export function OpinionRandom() {
  const text = useText();
  return <Placeholder title={text('opinion:forYou')} form="part" />;
}
