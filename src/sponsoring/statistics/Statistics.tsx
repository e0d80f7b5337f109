/*
 * Stacks the audience section and one engagement section for each type on a page titled with the
 * user's name. The sections share no state: each has its own period and request, so one can fail
 * or reload while the others stay usable.
 */
import { fullName } from '@/core/people/person';
import { useSession } from '@/core/session/session';
import { useText } from '@/i18n/i18n';
import { WhitePage } from '../charts/WhitePage';
import { AudienceSection } from './AudienceSection';
import { EngagementSection } from './EngagementSection';

/** The user's audience, and the engagement with their opinions. */
export function Statistics() {
  const text = useText();
  const name = useSession(({ user }) => fullName(user));
  return (
    <WhitePage title={`${name} - ${text('profilParam:statistics')}`} separatorHeight={3}>
      <AudienceSection />
      <EngagementSection type="views" />
      <EngagementSection type="likes" />
      <EngagementSection type="shares" />
      <EngagementSection type="comments" />
      <EngagementSection type="suggestions" />
      <EngagementSection type="votes" />
    </WhitePage>
  );
}
