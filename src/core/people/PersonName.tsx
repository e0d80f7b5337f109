import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { PlainView } from '@/platform/plain';
import { space } from '../theme/size';
import { Text } from '../ui/Text';
import { GoldIcon } from './GoldIcon';
import { fullName, type Person } from './person';
import { VerifiedIcon } from './VerifiedIcon';

type Props = {
  person: Pick<Person, 'user_surname' | 'user_name' | 'user_verified' | 'user_gold'>;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
};

/** The full name on one line, with the verified and gold icons. A long name is cut off, the icons are not. */
export function PersonName({ person, style, textStyle }: Props) {
  return (
    <PlainView style={[styles.line, style]}>
      <Text weight="700" numberOfLines={1} style={[styles.name, textStyle]}>
        {fullName(person)}
      </Text>
      {!!person.user_verified && <VerifiedIcon />}
      {!!person.user_gold && <GoldIcon />}
    </PlainView>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  name: { flexShrink: 1 },
});
