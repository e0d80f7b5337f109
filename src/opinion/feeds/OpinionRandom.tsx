import { useText } from '@/i18n/i18n';
import { Feed } from './Feed';

export function OpinionRandom() {
  const text = useText();
  return <Feed name="ForYou" loadingText={text('opinion:loadingForYou')} />;
}
