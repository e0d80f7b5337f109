/*
 * Shows the pickers, the report dialogs, the background colours, the countdowns and the coin
 * balance with live data. One query loads an opinion together with a comment on it, and the
 * sections that need a subject receive both as props. Pickers, Colours and Balance take no props
 * and keep their own state or read it through hooks. Nothing is drawn until the query has data, so
 * the sections can rely on the opinion and the comment being there.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { call } from '@/core/api/call';
import { durations, ipCountries } from '@/core/cache/persistedLists';
import { queryClient } from '@/core/cache/queryClient';
import { getUserBalance, useBalance } from '@/core/coins/balance';
import { useClock } from '@/core/format/clock';
import { Countdown } from '@/core/format/Countdown';
import { shortAge } from '@/core/format/dates';
import { thousandsSeparator } from '@/core/format/numbers';
import type { Country } from '@/core/records/app';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import type { PageEnvelope } from '@/core/records/page';
import { session } from '@/core/session/session';
import { NO_BACKGROUND, storyBackgroundColors } from '@/core/theme/opinionBackgroundColors';
import { space } from '@/core/theme/size';
import { BackgroundColorRow } from '@/core/ui/BackgroundColorRow';
import { Button } from '@/core/ui/Button';
import { Checkbox } from '@/core/ui/Checkbox';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { DropDownCountry } from '@/core/ui/pickers/DropDownCountry';
import { DropDownDuration } from '@/core/ui/pickers/DropDownDuration';
import { DropDownOneCountry } from '@/core/ui/pickers/DropDownOneCountry';
import { THREE_DAYS } from '@/core/ui/pickers/durations';
import { Report } from '@/core/ui/report/Report';
import { showFailure } from '@/core/ui/showFailure';
import { SondCategroy } from '@/core/ui/SondCategroy';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { OpenButton } from './OpenButton';
import { ReactionSamples } from './ReactionSamples';
import { Section } from './Section';
import { useIsOpen } from './unused/useIsOpen';

/** Includes the two lists that the app loads at its start. */
async function loadSamples() {
  // The three requests run at once, and only the first result is used directly. The other two put
  // their lists into the query cache, where the pickers can find them. prefetchQuery doesn't
  // reject, so of the three only the opinions request can make the page fail.
  const [{ opinions }] = await Promise.all([
    call<{ opinions: PageEnvelope<OpinionRecord> }>('api/opinions/v2/public?page=1', { withoutSuccessFlag: true }),
    queryClient.prefetchQuery(ipCountries),
    queryClient.prefetchQuery(durations),
  ]);
  // The opinion must have a comment, and its author must be somebody other than the session's
  // user, because the samples below report the author and the comment.
  const opinion = opinions.data.find(
    ({ last_comment, sond_user }) => last_comment && sond_user !== session.state().user.user_id,
  );
  // Throwing puts the query into its error state, so a page of opinions without a match ends in
  // FailedState with its retry button. The check also narrows the type for the return below.
  if (!opinion?.last_comment) throw new Error('No opinion has a comment.');
  return { opinion, comment: opinion.last_comment };
}

export function Choices() {
  const { data, isError, refetch } = useQuery({ queryKey: ['dev', 'choices'], queryFn: loadSamples });
  // Data is tested before the error, so samples that have loaded once stay on the page even if a
  // later refetch fails.
  if (!data) return isError ? <FailedState onRetry={refetch} /> : <Loading />;
  return (
    <>
      <ReactionSamples {...data} />
      <Reports {...data} />
      <Pickers />
      <Colours />
      <Times {...data} />
      <Balance />
    </>
  );
}

type Samples = { opinion: OpinionRecord; comment: CommentRecord };

function Reports({ opinion, comment }: Samples) {
  const { user_id, user_surname, user_name } = opinion.user;
  // The three shapes differ: an opinion and a comment are named by `post_id`, a conversation by
  // the user's id and names. `as const` keeps each `type` a literal, which lets TypeScript match a
  // spread subject with the right props of Report.
  const subjects = [
    { type: 'opinion', post_id: opinion.sond_id },
    { type: 'comment', post_id: comment.com_id },
    { type: 'conversation', user_id, user_surname, user_name },
  ] as const;
  return (
    <Section title="Report">
      <View style={styles.row}>
        {subjects.map((subject) => (
          <OpenButton key={subject.type} title={`Report ${subject.type}`}>
            {(open, close) => <Report {...subject} reportModal={open} setReportModal={close} />}
          </OpenButton>
        ))}
      </View>
    </Section>
  );
}

function Pickers() {
  const text = useText();
  // The duration is held by its tag, not as a whole record, and starts at three days.
  const [validity, setValidity] = useState(THREE_DAYS.duree_tag);
  const [hasPoll, setPoll] = useState(true);
  // Kept here and not in the picker, so the chosen voters survive when the checkbox unmounts
  // DropDownCountry and mounts it again.
  const [voters, setVoters] = useState<Country[]>([]);
  const [audience, setAudience] = useState<Country[]>([]);
  // Undefined until a country has been chosen.
  const [country, setCountry] = useState<string>();
  return (
    <Section title="DropDownDuration, DropDownCountry, DropDownOneCountry">
      <DropDownDuration sondValidity={validity} setSondValidity={setValidity} />
      <Checkbox text={text('opinionScreen:poll')} checked={hasPoll} onChange={setPoll} />
      {hasPoll && <DropDownCountry purpose="vote" countries={voters} setCountries={setVoters} />}
      <DropDownCountry purpose="sponsoring" countries={audience} setCountries={setAudience} />
      <DropDownOneCountry countryValue={country} setCountryValue={setCountry} />
    </Section>
  );
}

function Colours() {
  const [ofOpinion, setOfOpinion] = useState<string>(NO_BACKGROUND);
  // The first story colour is both the selected value and the background of its own row, so
  // choosing another colour repaints the row at once.
  const [ofStory, setOfStory] = useState<string>(storyBackgroundColors[0]!);
  return (
    <Section title="BackgroundColorRow, SondCategroy">
      <BackgroundColorRow value={ofOpinion} onChange={setOfOpinion} />
      <BackgroundColorRow isForStory value={ofStory} onChange={setOfStory} style={{ backgroundColor: ofStory }} />
      <SondCategroy agora={{ ago_id: 1, ago_title: 'Cuisine' }} />
      <SondCategroy agora={{ ago_id: 2, ago_title: 'Les amoureux de la cuisine de chez nous et d’ailleurs' }} />
    </Section>
  );
}

function Times({ opinion, comment }: Samples) {
  // Two moments, 15 seconds and 5 days (432,000 seconds) after mounting, as ISO strings. The
  // initialiser runs once. Computed during render instead, both would move forward with each
  // render and the countdowns would never get nearer to zero.
  const [[soon, later]] = useState(() =>
    [15, 5 * 86_400].map((seconds) => new Date(Date.now() + seconds * 1000).toISOString()),
  );
  // Uses the same moment as the third countdown, so the word beside it can be compared with that
  // countdown as the 15 seconds run out.
  const isOpen = useIsOpen(soon);
  // The clock hands in the current time, so the age is worked out from `now` and not from the
  // moment of the first render.
  const age = useClock((now) => shortAge(comment.com_date_created, now));
  return (
    <Section title="Countdown, useIsOpen, useClock">
      <View style={styles.row}>
        <Countdown until={later} />
        <Countdown until={opinion.sond_finished_at} />
        <Countdown until={soon} />
        <Text type="note">{isOpen ? 'open' : 'closed'}</Text>
        <Text type="note">{age}</Text>
      </View>
    </Section>
  );
}

function Balance() {
  const text = useText();
  const balance = useBalance();
  // The result of the request isn't used here: the number on the page comes from useBalance. A
  // rejection is caught and shown with the translated apology, so pressing the button leaves no
  // unhandled promise.
  const reload = () => getUserBalance().catch((failure: unknown) => showFailure(failure, text('opinion:sorry')));
  // The balance is compared with undefined and not tested for truth, so a balance of 0 is shown as
  // a number and only an unknown one as a dash.
  return (
    <Section title="useBalance, getUserBalance">
      <View style={styles.row}>
        <Button text="getUserBalance" variant="outlined" onPress={reload} />
        <Text type="heading">{balance === undefined ? '–' : thousandsSeparator(balance)} coins</Text>
      </View>
    </Section>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
});
