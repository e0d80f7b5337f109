import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { buddyState } from '@/audience/relationState';
import { BadgeInputbadge } from '@/core/people/BadgeInputbadge';
import type { Civility } from '@/core/records/profile';
import { space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { SelectCategoryPage } from '@/core/ui/pickers/SelectCategoryPage';
import { SelectMultiCategoryPage } from '@/core/ui/pickers/SelectMultiCategoryPage';
import { searchAgoras, searchBadge, searchOpinions } from '@/search/api';
import { AgoraSearchCard } from '@/search/cards/AgoraSearchCard';
import { BuddyCardSearch } from '@/search/cards/BuddyCardSearch';
import { OpinionSearchCard } from '@/search/cards/OpinionSearchCard';
import { DropDownGender } from '@/search/forms/DropDownGender';
import { HistoryList } from '@/search/HistoryList';
import { Section, SectionTitle } from './Section';

export function Searching() {
  return (
    <>
      <Pickers />
      <History />
      <Cards />
    </>
  );
}

function Pickers() {
  const [category, setCategory] = useState<number>();
  const [categories, setCategories] = useState([3, 1]);
  const [badge, setBadge] = useState<string>();
  const [gender, setGender] = useState<Civility>('M');
  return (
    <Section title="SelectCategoryPage, SelectMultiCategoryPage, BadgeInputbadge, DropDownGender">
      <SelectCategoryPage value={category} setValue={setCategory} />
      <SelectMultiCategoryPage value={categories} setValue={setCategories} isSearchable />
      <BadgeInputbadge field="user_badge_color" badgeValue={badge} setBadgeValue={setBadge} />
      <DropDownGender gender={gender} setGender={setGender} />
    </Section>
  );
}

const nothing = () => {};

function History() {
  const texts = ['#randonnée', 'Un très long texte qui ne tient pas sur une seule ligne'];
  return (
    <Section title="HistoryList">
      <View style={styles.history}>
        <HistoryList texts={texts} onChoose={nothing} onRemove={nothing} onClose={nothing} />
      </View>
    </Section>
  );
}

async function loadSamples() {
  const [men, opinions, agoras] = await Promise.all([
    searchBadge([['gender_name', 'M']]),
    searchOpinions('#randonnée', 1),
    searchAgoras('cuisine', 1),
  ]);
  const oneOfEachRelation = new Map(men.map((person) => [buddyState(person), person]));
  return { people: [...oneOfEachRelation.values()], opinions: opinions.data, agoras: agoras.data };
}

function Cards() {
  const { fill } = useTheme();
  const { data: samples, isError, refetch } = useQuery({ queryKey: ['dev', 'searching'], queryFn: loadSamples });
  if (!samples) return isError ? <FailedState onRetry={refetch} /> : <Loading />;
  return (
    <>
      <SectionTitle title="BuddyCardSearch, OpinionSearchCard, AgoraSearchCard" />
      <View style={[styles.cards, { backgroundColor: fill }]}>
        {samples.people.map((person) => (
          <BuddyCardSearch key={person.user_id} person={person} />
        ))}
        {samples.opinions.map((opinion) => (
          <OpinionSearchCard key={opinion.sond_id} opinion={opinion} />
        ))}
        {samples.agoras.map((agora) => (
          <AgoraSearchCard key={agora.ago_id} agora={agora} />
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  history: { height: 2 * MIN_TOUCH_SIZE + space.s },
  cards: { marginTop: space.m, paddingBottom: space.xs },
});
