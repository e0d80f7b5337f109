import { type ReactNode, type RefObject, useState } from 'react';
import { FlatList, Pressable, type StyleProp, StyleSheet, TextInput, type View, type ViewStyle } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Icon } from './Icon';
import { Popover } from './Popover';
import { Text } from './Text';

export type Choice<Value> = {
  value: Value;
  label: string;
  /** Before and after the label, in the list and in the closed box: a flag, an icon, a patch of colour. */
  before?: ReactNode;
  after?: ReactNode;
};

export type DropdownProps<Value> = {
  choices: Choice<Value>[];
  /** A list of values: several can be chosen, and the list stays open for more. */
  value: Value | readonly Value[] | null | undefined;
  /** The value tapped. In a choice of several it may have been chosen before. */
  onChange: (value: Value) => void;
  placeholder?: string;
  /** What the closed box says whatever is chosen, such as a count. */
  text?: string;
  /** Names it for screen readers, where the placeholder doesn't. */
  label?: string;
  /** Placeholder of a field that filters the list. Without it there is none. */
  search?: string;
  maxHeight?: number;
  disabled?: boolean;
  /** Of the closed box. */
  style?: StyleProp<ViewStyle>;
};

type Props<Value> = DropdownProps<Value> & { box: RefObject<View | null>; ground?: string; onClose: () => void };

const ROW = 44;

/** Without case and accents: who types "cote" means "Côte". */
const plain = (text: string) =>
  text
    .trim()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();

export function DropdownList<Value extends string | number>(props: Props<Value>) {
  const { choices, value, onChange, placeholder, label, search, maxHeight = 300, box, ground, onClose } = props;
  const { isLightMode, colors, quiet, accent } = useTheme();
  const inLanguage = useInLanguage();
  const [filter, setFilter] = useState('');

  const isSeveral = Array.isArray(value);
  const isChosen = (choice: Choice<Value>) => (isSeveral ? value.includes(choice.value) : choice.value === value);
  const rows = choices.filter((choice) => plain(choice.label).includes(plain(filter)));
  const first = isSeveral ? -1 : choices.findIndex(isChosen);
  const lines = Math.max(choices.length, 1) + (search === undefined ? 0 : 1);

  return (
    <Popover
      anchor={box}
      height={Math.min(maxHeight, lines * ROW)}
      isSteady={search !== undefined}
      label={label ?? placeholder}
      onClose={onClose}
      style={{ backgroundColor: ground }}
    >
      {search !== undefined && (
        <TextInput
          value={filter}
          onChangeText={setFilter}
          placeholder={search}
          placeholderTextColor={quiet}
          aria-label={search}
          autoCorrect={false}
          style={[styles.search, { color: colors.primaryTextColor, borderColor: colors.borderColor }]}
        />
      )}
      <FlatList
        role={isSeveral ? 'group' : 'radiogroup'}
        data={rows}
        keyExtractor={(choice) => String(choice.value)}
        getItemLayout={(_, index) => ({ length: ROW, offset: ROW * index, index })}
        initialScrollIndex={first > 2 ? first - 2 : undefined}
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={
          <Text color={quiet} style={styles.none}>
            {inLanguage('Aucun résultat', 'No result')}
          </Text>
        }
        renderItem={({ item }) => (
          <Pressable
            role={isSeveral ? 'checkbox' : 'radio'}
            aria-label={item.label}
            aria-checked={isChosen(item)}
            onPress={() => {
              onChange(item.value);
              if (!isSeveral) onClose();
            }}
            style={({ pressed }) => [
              styles.row,
              (pressed || isChosen(item)) && { backgroundColor: isLightMode ? '#f1f1f1' : '#515151' },
            ]}
          >
            {item.before}
            <Text numberOfLines={1} weight={isChosen(item) ? '700' : '400'} style={styles.text}>
              {item.label}
            </Text>
            {item.after}
            {isSeveral && isChosen(item) && <Icon name="check" size={16} color={accent} />}
          </Pressable>
        )}
      />
    </Popover>
  );
}

const styles = StyleSheet.create({
  search: {
    height: ROW,
    paddingHorizontal: wp(12),
    borderBottomWidth: 1,
    fontFamily: 'Inter400',
    fontSize: wp(14),
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: wp(10), height: ROW, paddingHorizontal: wp(12) },
  text: { flex: 1 },
  none: { padding: wp(12), textAlign: 'center' },
});
