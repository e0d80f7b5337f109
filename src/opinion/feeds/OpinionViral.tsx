import { useText } from '@/i18n/i18n';
import { Feed } from './Feed';

export function OpinionViral() {
  const text = useText();
  return <Feed name="Viral" loadingText={text('opinion:loadingViral')} />;
}
