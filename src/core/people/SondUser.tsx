import { memo } from 'react';
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { useAppNavigation } from '../navigation/useAppNavigation';
import { space } from '../theme/size';
import { TouchArea } from '../ui/TouchArea';
import { BadgeSondUser } from './BadgeSondUser';
import type { Person } from './person';
import { type ConnectionStatus, PersonLine } from './PersonLine';
import { usePersonStories } from './personStories';
import { type PersonSource, personPressAction } from './personPressAction';

export type SondUserProps = Person & {
  /** Only known in chats. */
  connection_status?: ConnectionStatus;
  sourceFrom?: PersonSource;
  /** Called only for some values of `sourceFrom`, see `personPressAction`. Elsewhere a press opens the profile. */
  onPress?: () => void;
  /** Overrides the style of the name. */
  userInfoDescriptionStyle?: StyleProp<TextStyle>;
};

/**
 * A person in a list: avatar, name and badges. The props are those of any user record.
 *
 *     <SondUser {...opinion.user} sourceFrom="Share" />
 */
export const SondUser = memo(function SondUser(props: SondUserProps) {
  const { connection_status, sourceFrom, onPress, userInfoDescriptionStyle, ...person } = props;
  const { user_id, user_surname, user_name } = person;
  const navigation = useAppNavigation();
  const stories = usePersonStories(user_id);

  const openPerson = () => {
    const { callsOnPress, opensBy } = personPressAction(sourceFrom, !!user_id);
    if (callsOnPress) onPress?.();
    if (!user_id) return;
    const params = { user_id, user_surname, user_name };
    if (opensBy === 'navigate') navigation.navigate('Profil', params);
    if (opensBy === 'replace') navigation.replace('Profil', params);
  };

  // If the user has already seen the stories, only a press beside the avatar and the names opens them.
  const pressAvatar = stories.state === 'unseen' ? stories.open : openPerson;
  const pressRow = stories.state === 'none' ? openPerson : stories.open;

  return (
    <TouchArea onPress={pressRow} style={styles.row}>
      <PersonLine
        person={person}
        connectionStatus={connection_status}
        hasNewStories={stories.state === 'unseen' && sourceFrom !== 'OneToOne'}
        onPressAvatar={pressAvatar}
        onPressName={openPerson}
        nameStyle={userInfoDescriptionStyle}
      >
        <BadgeSondUser {...person} />
      </PersonLine>
    </TouchArea>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
});
