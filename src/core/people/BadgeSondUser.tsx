import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { PlainView } from '@/platform/plain';
import { useSession } from '../session/session';
import { space } from '../theme/size';
import { AddBadges } from './AddBadges';
import { BadgeIcons, Match, useBadgeEditor } from './badgeParts';
import { hasBadges } from './badges';
import type { Person } from './person';

type Props = Person & {
  /** On "Audience" the button to add badges is hidden. */
  sourceFrom?: string;
  openEditorBy?: 'replace' | 'push';
};

/** The badges of a person and their match with the user's own badges. Users without badges see a button to add some. */
export const BadgeSondUser = memo(function BadgeSondUser({ sourceFrom, openEditorBy = 'replace', ...person }: Props) {
  const { user_id } = person;
  const isViewer = useSession((state) => state.user.user_id === user_id);
  const edit = useBadgeEditor(openEditorBy);

  if (!hasBadges(person)) {
    const canAddBadges = isViewer && !!user_id && sourceFrom !== 'Audience';
    return canAddBadges ? <AddBadges onPress={edit} /> : null;
  }
  return (
    <PlainView style={styles.strip}>
      <BadgeIcons person={person} size={20} />
      {!isViewer && <Match person={person} type="label" />}
    </PlainView>
  );
});

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', alignItems: 'center', gap: space.s },
});
