import { type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { FlatList, Pressable, type StyleProp, StyleSheet, TextInput, View, type ViewStyle } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useInLanguage } from '@/i18n/i18n';
import { color } from '../theme/color';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Icon } from './Icon';
import { Overlay } from './Overlay';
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

const ROW = 44;
const GAP = 4;

type Rect = { x: number; y: number; width: number; height: number };
type Props<Value> = DropdownProps<Value> & { box: RefObject<View | null>; ground?: string; onClose: () => void };

const measure = (view: View | null, then: (rect: Rect) => void) =>
  view?.measureInWindow((x, y, width, height) => then({ x, y, width, height }));

const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '')
    .toLowerCase();

/** The open list: under its box, or above it where there is more room. */
export function DropdownList<Value extends string | number>(props: Props<Value>) {
  const { choices, value, onChange, placeholder, label, search, maxHeight = 300, box, ground, onClose } = props;
  const { isLightMode, colors } = useTheme();
  const inLanguage = useInLanguage();
  const insets = useSafeAreaInsets();
  const area = useRef<View>(null);
  const [anchor, setAnchor] = useState<Rect>();
  const [room, setRoom] = useState<Rect>();
  const [filter, setFilter] = useState('');

  const isSeveral = Array.isArray(value);
  const isChosen = (choice: Choice<Value>) => (isSeveral ? value.includes(choice.value) : choice.value === value);
  const rows = filter.trim() ? choices.filter((choice) => plain(choice.label).includes(plain(filter.trim()))) : choices;
  const first = isSeveral ? -1 : choices.findIndex(isChosen);

  useLayoutEffect(() => measure(box.current, setAnchor), [box]);

  return (
    <Overlay label={label ?? placeholder} onClose={onClose}>
      <View ref={area} style={styles.area} onLayout={() => measure(area.current, setRoom)}>
        <Pressable aria-hidden focusable={false} onPress={onClose} style={[StyleSheet.absoluteFill, styles.beside]} />
        <Animated.View
          entering={FadeIn.duration(120)}
          exiting={FadeOut.duration(100)}
          style={[
            styles.list,
            { backgroundColor: ground, borderColor: colors.borderColor, maxHeight },
            anchor &&
              room &&
              place(anchor, room, insets, Math.min(maxHeight, choices.length * ROW + (search ? ROW : 0))),
          ]}
        >
          {search !== undefined && (
            <View style={[styles.search, { borderColor: colors.borderColor }]}>
              <Icon name="search" size={16} color={colors.secondaryTextColor} />
              <TextInput
                value={filter}
                onChangeText={setFilter}
                placeholder={search}
                placeholderTextColor={colors.secondaryTextColor}
                aria-label={search}
                autoCorrect={false}
                style={[styles.input, { color: colors.primaryTextColor }]}
              />
            </View>
          )}
          <FlatList
            data={rows}
            keyExtractor={(choice) => String(choice.value)}
            getItemLayout={(_, index) => ({ length: ROW, offset: ROW * index, index })}
            initialScrollIndex={first > 2 ? first - 2 : undefined}
            keyboardShouldPersistTaps="handled"
            ListEmptyComponent={
              <Text color={colors.secondaryTextColor} style={styles.none}>
                {inLanguage('Aucun résultat', 'No result')}
              </Text>
            }
            renderItem={({ item }) => (
              <Pressable
                role="option"
                aria-label={item.label}
                aria-selected={isChosen(item)}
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
                {isSeveral && isChosen(item) && <Icon name="check" size={16} color={color.primary} />}
              </Pressable>
            )}
          />
        </Animated.View>
      </View>
    </Overlay>
  );
}

/** Both are measured in the window, so it doesn't matter where that begins. */
function place(box: Rect, room: Rect, insets: { top: number; bottom: number }, height: number) {
  const top = box.y - room.y;
  const left = box.x - room.x;
  const above = top - GAP - insets.top;
  const below = room.height - insets.bottom - (top + box.height + GAP);
  const across = { left, width: Math.max(box.width, wp(120)), maxWidth: room.width - left };
  return below >= height || below >= above
    ? { ...across, top: top + box.height + GAP, maxHeight: Math.min(height, below) }
    : { ...across, bottom: room.height - top + GAP, maxHeight: Math.min(height, above) };
}

const styles = StyleSheet.create({
  area: { flex: 1 },
  beside: { cursor: 'auto' },
  list: {
    position: 'absolute',
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: wp(8),
    overflow: 'hidden',
    boxShadow: '0 6px 20px #00000033',
  },
  search: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: wp(8),
    height: ROW,
    paddingHorizontal: wp(12),
    borderBottomWidth: 1,
  },
  input: { flex: 1, padding: 0, fontFamily: 'Inter400', fontSize: wp(14), outlineWidth: 0 },
  row: { flexDirection: 'row', alignItems: 'center', gap: wp(10), height: ROW, paddingHorizontal: wp(12) },
  text: { flex: 1 },
  none: { padding: wp(12), textAlign: 'center' },
});
