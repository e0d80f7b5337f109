import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { radius, space, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { RadioCircle } from './RadioButton';
import { Text } from './Text';
import { Touch } from './Touch';

type Props<Key> = {
  /** The question, for screen readers. */
  label: string;
  content: { key: Key; text: string }[];
  /** The selected key. Any other value selects nothing. */
  radioButtonSelected: Key | '' | null | undefined;
  /** Also called for the key that is already selected. */
  onChange: (key: Key) => void;
  radioWrapperStyle?: StyleProp<ViewStyle>;
  containerStyle?: StyleProp<ViewStyle>;
};

/** Radio buttons side by side, each in a box. */
export function RadioRow<Key extends string | number>(props: Props<Key>) {
  const { label, content, radioButtonSelected, onChange, radioWrapperStyle, containerStyle } = props;
  const { field } = useTheme();
  return (
    <View role="radiogroup" aria-label={label} style={[styles.row, containerStyle]}>
      {content.map(({ key, text }) => (
        <Touch
          key={key}
          role="radio"
          aria-label={text}
          aria-checked={key === radioButtonSelected}
          onPress={() => onChange(key)}
          style={[styles.box, radioWrapperStyle, { backgroundColor: field }]}
        >
          <RadioCircle isSelected={key === radioButtonSelected} style={styles.circle} />
          <Text type="note" weight="500">
            {text}
          </Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: wp(9) },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: wp(5),
    minWidth: wp(108),
    paddingLeft: wp(15),
    paddingRight: space.s,
    borderWidth: 1,
    borderColor: '#C4C4C4',
    borderRadius: radius.control,
  },
  circle: { width: wp(24), height: wp(24) },
});
