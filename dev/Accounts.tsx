import { useQuery } from '@tanstack/react-query';
import { View } from 'react-native';
import { useSession } from '@/core/session/session';
import { Loading } from '@/core/ui/Loading';
import { AccountsAndPages } from '@/pages/accounts/AccountsAndPages';
import { AccountCard } from '@/pages/accounts/MyAccounts';
import { PageSheet } from '@/pages/accounts/PageCard';
import { BackToOwner } from '@/pages/accounts/BackToOwner';
import { AdminCard } from '@/pages/admins/AdminCard';
import { AdminRequestCard } from '@/pages/admins/AdminRequestCard';
import { InviteSheet } from '@/pages/admins/InviteSheet';
import { fetchMyPages, searchCandidates } from '@/pages/api';
import { OpenButton } from './OpenButton';
import { Section, SectionTitle } from './Section';

async function loadSamples({ signal }: { signal: AbortSignal }) {
  const [entry] = (await fetchMyPages(1, signal)).data;
  return entry ? { entry, people: await searchCandidates(entry.page.user_id, 'ben', signal) } : null;
}

export function Accounts() {
  const user = useSession((state) => state.user);
  return (
    <>
      <SectionTitle title="AccountsAndPages" />
      <AccountsAndPages />
      <Section title="AccountCard">
        <View style={{ alignSelf: 'flex-start' }}>
          <AccountCard entry={{ user, owner: user.user_id }} />
        </View>
      </Section>
      <SectionTitle title="BackToOwner, with an expired session" />
      <BackToOwner owner={{ user, access_token: '', isConnectingMutliAccount: false }} />
      <PageSamples />
    </>
  );
}

/** The components that need a page: one of the signed-in user. */
function PageSamples() {
  const { data } = useQuery({ queryKey: ['sample-page'], queryFn: loadSamples });
  if (data === undefined) return <Loading />;
  if (data === null) return null; // the user has no page
  const { entry, people } = data;
  const page_id = entry.page.user_id;
  const [person] = people;
  return (
    <>
      <SectionTitle title="AdminCard, AdminRequestCard" />
      {people.map((user) => (
        <AdminCard key={user.user_id} page_id={page_id} user={user} wasInvited={false} onInvited={() => {}} />
      ))}
      <AdminRequestCard request={{ up_id: 0, page: entry.page }} />
      <Section title="Sheets">
        <OpenButton title="PageSheet">
          {(open, close) => <PageSheet entry={entry} open={open} onClose={close} />}
        </OpenButton>
        <OpenButton title="InviteSheet">
          {(open, close) =>
            person && <InviteSheet page_id={page_id} user={person} open={open} onClose={close} onInvited={close} />
          }
        </OpenButton>
      </Section>
    </>
  );
}
