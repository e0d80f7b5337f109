import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { BadgeSondUser } from '@/core/people/BadgeSondUser';
import { fullName, type Person } from '@/core/people/person';
import { type ConnectionStatus, PersonLine } from '@/core/people/PersonLine';
import { usePersonStories } from '@/core/people/personStories';
import { space } from '@/core/theme/size';
import { PlainView } from '@/platform/plain';
import { BecomeFan } from './BecomeFan';

type Props = Person & {
  connection_status?: ConnectionStatus;
  /** "Home": hides the fan button. "Audience": the profile replaces the current screen. */
  sourceFrom?: string;
  /** Used if the person has no profile to open. */
  onPress?: () => void;
  /** Overrides the style of the name. */
  userInfoDescriptionStyle?: StyleProp<TextStyle>;
  /** Shown at the right of the first two lines, as in the header of an opinion. */
  besideNames?: ReactNode;
  besideUsername?: ReactNode;
};

/** A person in a list. If the viewer is neither a buddy nor a fan, the picture has a plus button to become a fan. */
export const SondUserFan = memo(function SondUserFan(props: Props) {
  const { connection_status, sourceFrom, onPress, userInfoDescriptionStyle, besideNames, besideUsername, ...person } =
    props;
  const { user_id, user_surname, user_name } = person;
  const navigation = useAppNavigation();
  const stories = usePersonStories(user_id);
  const hasNewStories = stories.state === 'unseen';

  const openPerson = () => {
    if (!user_id) return onPress?.();
    const open = sourceFrom === 'Audience' ? navigation.replace : navigation.push;
    open('Profil', { user_id, user_surname, user_name });
  };

  return (
    <PlainView style={styles.row}>
      <PersonLine
        person={person}
        connectionStatus={connection_status}
        hasNewStories={hasNewStories}
        onPressAvatar={hasNewStories ? stories.open : openPerson}
        onPressName={openPerson}
        overAvatar={!!user_id && sourceFrom !== 'Home' && <BecomeFan user_id={user_id} name={fullName(person)} />}
        besideNames={besideNames}
        besideUsername={besideUsername}
        nameStyle={userInfoDescriptionStyle}
      >
        <BadgeSondUser {...person} sourceFrom={sourceFrom} openEditorBy="push" />
      </PersonLine>
    </PlainView>
  );
});

const styles = StyleSheet.create({ row: { flexDirection: 'row', alignItems: 'center', gap: space.s } });
