/*
 * Shows the pill for new opinions, the network error screen and the state of two list providers.
 * Presses on the first two merely raise a banner. The last section loads a page of public opinions
 * and dispatches it to both providers, and the line above its button shows the resulting lengths.
 */
import { use } from 'react';
import { Button } from '@/core/ui/Button';
import { showBanner } from '@/core/ui/showBanner';
import { Text } from '@/core/ui/Text';
import { useSession } from '@/core/session/session';
import { fetchPublicOpinions } from '@/opinion/feeds/api';
import { HomeOpinionContext, HomeOpinionProvider } from '@/core/unused/HomeOpinionProvider';
import { NewOpinionsPill } from '@/opinion/feeds/LastOpinion';
import { PublicOpinionContext, PublicOpinionProvider } from '@/core/unused/PublicOpinionProvider';
import { Section } from './Section';
import { NetworkErrorScreen } from './unused/NetworkErrorScreen';

const pressed = () => showBanner('Pressed', '');

/**
 * Has to be rendered inside both providers, as it reads their contexts. That is why it is a
 * component of its own and not part of Feeds, which renders the providers.
 */
function TabLists() {
  const home = use(HomeOpinionContext);
  const everybody = use(PublicOpinionContext);
  async function add() {
    // One request feeds both lists, so their counts can be compared after repeated presses. It
    // asks for page 1 each time.
    const { data } = await fetchPublicOpinions(1);
    home.dispatch({ type: 'ADD_OPINIONS', payload: data });
    everybody.dispatch({ type: 'REFRESH_OPINIONS_RECENT', payload: data });
  }
  return (
    <>
      <Text>{`Home, added to: ${home.state.data.length}. Recent, replaced: ${everybody.state.dataRecent.length}.`}</Text>
      <Button text="Load a page" variant="outlined" onPress={() => void add()} />
    </>
  );
}

export function Feeds() {
  // Falls back to an empty string, so `pictures` is an array of strings even for a user without a
  // picture. The pills repeat this one picture as often as their count says, for example 24 times.
  const picture = useSession((state) => state.user.profile.prof_picture) ?? '';
  return (
    <>
      <Section title="New opinions">
        {[1, 3, 24].map((count) => (
          <NewOpinionsPill key={count} count={count} pictures={Array<string>(count).fill(picture)} onPress={pressed} />
        ))}
      </Section>
      <Section title="NetworkErrorScreen">
        <NetworkErrorScreen onRetry={pressed} />
      </Section>
      <Section title="The lists of a tab">
        <HomeOpinionProvider>
          <PublicOpinionProvider>
            <TabLists />
          </PublicOpinionProvider>
        </HomeOpinionProvider>
      </Section>
    </>
  );
}
