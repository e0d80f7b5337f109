import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { AudienceCard } from '@/audience/lists/AudienceCard';
import { SortSheet } from '@/audience/lists/SortSheet';
import { PUBLIC_LISTS, PRIVATE_LISTS, peopleIn } from '@/audience/audienceLists';
import { audienceQuery, suggestionsQuery } from '@/audience/queries';
import { withBuddyState } from '@/audience/relationState';
import { SectionBuddiesYouMayKnow } from '@/audience/suggestions/SectionBuddiesYouMayKnow';
import { RenderItem } from '@/audience/suggestions/RenderItem';
import { Badge } from '@/core/people/Badge';
import { useSession } from '@/core/session/session';
import { space } from '@/core/theme/size';
import { Loading } from '@/core/ui/Loading';
import { OpenButton } from './OpenButton';
import { Section } from './Section';

export function Audiences() {
  const viewer = useSession((state) => state.user);
  const me = viewer.user_id;
  const { data: lists } = useQuery(audienceQuery(me));
  const stranger = useQuery(suggestionsQuery).data?.[0];
  if (!lists || !stranger) return <Loading />;
  return (
    <>
      <SectionBuddiesYouMayKnow />
      <Section title="A suggestion with an open request, and an accepted one">
        <View style={styles.cards}>
          <RenderItem item={withBuddyState(stranger, 'requestReceived', me)} />
          <RenderItem item={withBuddyState(stranger, 'buddies', me)} />
        </View>
      </Section>
      <Section title="Badge: of another user, own, own before the choice">
        <Badge user={stranger} />
        <Badge user={viewer} />
        <Badge user={{ user_id: me }} />
      </Section>
      <Section title="The card of each list">
        <OpenButton title="Sort">
          {(open, close) => <SortSheet open={open} onClose={close} sort="match" onSort={close} />}
        </OpenButton>
      </Section>
      {[...PUBLIC_LISTS, ...PRIVATE_LISTS].map((list) => (
        <AudienceCard key={list} list={list} owner={me} person={peopleIn(lists, list)[0] ?? stranger} />
      ))}
    </>
  );
}

const styles = StyleSheet.create({ cards: { flexDirection: 'row', gap: space.s } });
