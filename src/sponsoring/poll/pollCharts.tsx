/*
 * Draws the votes on a poll as pie sections: one for all votes, and others for a chosen country,
 * gender or badge. A section with dropdowns keeps the choice in its own state and puts it both in
 * the key for `useChartData` and in the request, so a new choice asks for its own data. The result
 * goes to `Votes`, which turns the rows into slices for `PieSection`. The country section needs
 * two requests in order, because the voting countries must be known before the votes of one can be
 * requested.
 */
import { type ReactNode, useState } from 'react';
import { BadgeIcon } from '@/core/people/BadgeIcon';
import { firstBadge, useBadgesOf } from '@/core/people/badges';
import { useCountryTranslation } from '@/core/people/countries';
import type { Country } from '@/core/records/app';
import type { BadgeFamily } from '@/core/records/profile';
import type { GenderCode, StatisticsDataset } from '@/core/records/sponsoring';
import { Dropdown } from '@/core/ui/Dropdown';
import { sortByLabel } from '@/core/ui/pickers/countries';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useLanguage, useText } from '@/i18n/i18n';
import {
  chartOpinionAll,
  chartOpinionByBadge,
  chartOpinionByGender,
  fetchCountryList,
  fetchVoteByCountry,
} from '../api';
import { PieSection } from '../charts/PieSection';
import { DropDownFamily } from '../DropDownFamily';
import { SHORT_LIST_HEIGHT } from '../LabelledDropdown';
import { useCountWords } from '../useCountWords';
import { type ChartData, pickerProps, useChartData } from '../useChartData';

type Props = { sond_id: number };

/** The results of all votes. */
export function DataChart({ sond_id, votesCount }: Props & { votesCount: number }) {
  const text = useText();
  const { votes } = useCountWords();
  // The key starts with the poll, and the sections below add their choice to it. The number of
  // votes appears only when there are rows, so that it does not stand above a chart that is
  // loading, empty or failed.
  const results = useChartData(['votes', sond_id], () => chartOpinionAll(sond_id));
  return (
    <Votes title={text('opinion:overallReport')} chart={results} separator="">
      {!!results.data?.length && (
        <Text>
          {text('opinion:numberOfVotes')}:<Text weight="700">{` ${votesCount ?? 0} ${votes(votesCount)}`}</Text>
        </Text>
      )}
    </Votes>
  );
}

/**
 * Loads the list of voting countries and leaves the votes to `VotesOfCountry`. That is a separate
 * component because its state starts with a country, which is not known until this list has
 * arrived.
 */
export function CountryChart({ sond_id }: Props) {
  const text = useText();
  const countries = useChartData(['voting-countries', sond_id], () => fetchCountryList(sond_id));
  const [first] = countries.data ?? [];
  if (first) return <VotesOfCountry sond_id={sond_id} countries={countries.data!} first={first} />;
  // Without countries there are no votes to show, but the list may still be loading or have failed.
  const noVotes = { ...countries, data: countries.data && [] };
  // `data` is undefined until the list has loaded, and an empty array if it loaded without
  // countries. The other fields of the request are passed on unchanged, so the section shows the
  // loading or failure of the list as if it were its own.
  return <Votes title={text('opinion:reportPerCountry')} chart={noVotes} />;
}

function VotesOfCountry({ sond_id, countries, first }: Props & { countries: Country[]; first: Country }) {
  const text = useText();
  const language = useLanguage();
  const translate = useCountryTranslation();
  // `first` only sets the initial choice. If the list is loaded again in another order, the
  // country that the user has chosen stays selected.
  const [id, setId] = useState(first.ip_country_id);
  const results = useChartData(['votes', sond_id, 'country', id], () => fetchVoteByCountry(sond_id, id));
  // The names are translated here, before `sortByLabel`, so that the dropdown is ordered by the
  // names the user reads.
  const choices = countries.map(({ ip_country_id, ip_country_name }) => ({
    value: ip_country_id,
    label: translate(ip_country_name ?? ''),
  }));
  // The title names the chosen country, found by its id because sorting gives the dropdown a
  // different order from `countries`.
  const name = choices.find(({ value }) => value === id)?.label;
  return (
    <Votes title={`${text('opinion:reportPerCountry')} (${name})`} chart={results}>
      <Dropdown
        label={text('opinion:country')}
        choices={sortByLabel(choices, language)}
        maxHeight={SHORT_LIST_HEIGHT}
        {...pickerProps(results, id, setId)}
      />
    </Votes>
  );
}

/**
 * The keys are the codes sent to the server. The same labels serve the dropdown and the section's
 * title, so the two cannot differ.
 */
const GENDER_LABELS = { M: 'opinion:men', F: 'opinion:female', A: 'opinion:other' } as const;

export function GenderChart({ sond_id }: Props) {
  const text = useText();
  const [gender, setGender] = useState<GenderCode>('M');
  const results = useChartData(['votes', sond_id, 'gender', gender], () => chartOpinionByGender(sond_id, gender));
  return (
    <Votes
      title={`${text('opinion:reportPerGender')} (${text(GENDER_LABELS[gender])})`}
      chart={results}
      emptyText={text('opinion:noVotesInThisCategory')}
    >
      <Dropdown
        label={text('opinion:gender')}
        choices={(['M', 'F', 'A'] as const).map((value) => ({ value, label: text(GENDER_LABELS[value]) }))}
        {...pickerProps(results, gender, setGender)}
      />
    </Votes>
  );
}

/**
 * Pairs a family with its first badge, so that a change of family always comes with a badge of
 * that family.
 */
const withFirstBadge = (family: BadgeFamily) => ({ family, value: firstBadge(family) });

export function BadgeChart({ sond_id }: Props) {
  const text = useText();
  const badgesOf = useBadgesOf();
  // Family and badge are one state because a badge value has a meaning only within its family.
  // Changing from `user_badge_goal` to `user_badge_color` replaces both in one update, so no
  // request combines the new family with the old badge. Choosing another badge keeps the family.
  const [{ family, value }, choose] = useState(withFirstBadge('user_badge_goal'));
  const results = useChartData(['votes', sond_id, family, value], () => chartOpinionByBadge(sond_id, family, value));
  return (
    <Votes title={text('opinion:reportPerBadge')} chart={results} emptyText={text('opinion:noVotesInThisCategory')}>
      <DropDownFamily family={family} setFamily={(other) => choose(withFirstBadge(other))} />
      <Dropdown
        label="Badge"
        choices={badgesOf(family).map((badge) => ({
          ...badge,
          before: family !== 'user_badge_color' && <BadgeIcon family={family} value={badge.value} size={20} />,
        }))}
        value={value}
        onChange={(other) => choose({ family, value: other })}
        maxHeight={SHORT_LIST_HEIGHT}
        hidesSelected
      />
    </Votes>
  );
}

/**
 * What a section may decide for itself. `unit` and `sliceOf` are absent because they are the same
 * for all votes, and `Votes` sets them after spreading these props.
 */
type VotesProps = {
  title: string;
  chart: ChartData<StatisticsDataset>;
  emptyText?: string;
  /**
   * Replaces the default "- ", which stands before the spread in `Votes`. An empty string counts
   * as a value, so `DataChart` can remove the separator.
   */
  separator?: string;
  children?: ReactNode;
};

/** The server sends the options in the poll's order, so each option has the same colour in all sections. */
function Votes(section: VotesProps) {
  // Used for options without a label, which are named by their position: the row with index 1
  // becomes "Choix 2" or "Choice 2". An empty label is treated like a missing one.
  const inLanguage = useInLanguage();
  const words = useCountWords();
  return (
    <PieSection
      separator="- "
      {...section}
      unit={words.votes}
      sliceOf={({ opt_libelle, votes, pourcentage }, index) => ({
        name: opt_libelle || `${inLanguage('Choix', 'Choice')} ${index + 1}`,
        population: votes,
        percent: pourcentage,
      })}
    />
  );
}
