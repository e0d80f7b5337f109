import { StyleSheet, View } from 'react-native';
import { color } from '../theme/color';
import { space, wp } from '../theme/size';
import { BadgeSondUser } from './BadgeSondUser';
import type { Person } from './person';
import { type ConnectionStatus, PersonLine } from './PersonLine';

type Props = {
  person: Person;
  connectionStatus?: ConnectionStatus;
  /** Called by a press on the avatar. */
  onPress: () => void;
  /** Called by a press on the name. The default is `onPress`. */
  onPressName?: () => void;
};

/** A person in a row, with the caller's own press handlers. It fills the remaining width. */
export function UserInfo({ person, connectionStatus, onPress, onPressName = onPress }: Props) {
  return (
    <View style={styles.row}>
      <PersonLine
        person={person}
        hasNewStories={false} // a press on the avatar does not open them
        connectionStatus={connectionStatus}
        onPressAvatar={onPress}
        onPressName={onPressName}
        circleStyle={styles.circle}
      >
        <BadgeSondUser {...person} />
      </PersonLine>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m },
  circle: { width: wp(57), borderWidth: 1, borderColor: color.primary },
});
