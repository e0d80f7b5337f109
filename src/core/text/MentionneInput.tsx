import { type ComponentType, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, type TextInput, type TextInputProps, type TextStyle, View } from 'react-native';
import { device } from '@/platform/device';
import { MIN_TOUCH_SIZE, textStyles } from '../theme/size';
import { useTheme } from '../theme/theme';
import { isLateChange } from '../ui/keyboard';
import { useLinkColor } from './background';
import { ColouredInput } from './ColouredInput';
import { applyEdit, keywordAt, withMention } from './editing';
import { parseFieldText, type Mention } from './markup';
import { type SuggestionsProps, TagSuggestions } from './TagSuggestions';
import { useIsBlurred } from './useIsBlurred';

const CLOSE_DELAY_MS = 300;

type Selection = { start: number; end: number };

type Props = Omit<TextInputProps, 'value' | 'onChangeText' | 'selection' | 'onSelectionChange' | 'children'> & {
  /** The text with the markup of its mentions. */
  value?: string | null;
  setValue: (value: string) => void;
  ref?: Ref<TextInput>;
  /** The background colour set by `style`, so that mentions and links get a readable colour. */
  sond_background?: string | null;
  /** Overrides the style of links. */
  linkStyle?: StyleProp<TextStyle>;
  /** Replaces the suggestions from the server. Must render a `SuggestionList`. */
  Suggestions?: ComponentType<SuggestionsProps>;
};

/** Puts the cursor after the initial text. A browser would put it before the text. */
function cursorAtEnd(value: string) {
  const end = parseFieldText(value).reduce((length, { text }) => length + text.length, 0);
  return { value, selection: { start: end, end } };
}

/**
 * A text field that suggests people and agoras after an "@", and grows with its text. A scroll view around it needs
 * `keyboardShouldPersistTaps="handled"`, or the first press on a suggestion only closes the keyboard.
 */
export function MentionneInput({
  value,
  setValue,
  ref,
  placeholder = 'Type here...',
  style,
  sond_background,
  linkStyle,
  Suggestions = TagSuggestions,
  ...input
}: Props) {
  const { colors, quiet } = useTheme();
  const linkColor = useLinkColor(sond_background);
  const field = useRef<TextInput>(null);
  useImperativeHandle(ref, () => field.current as TextInput);
  const [selection, setSelection] = useState<Selection>();
  const { isBlurred, onFocus, onBlur } = useIsBlurred(CLOSE_DELAY_MS);
  const text = value ?? '';
  /** How many changes came too late. Each one mounts a new field, since a phone would go on showing the change. */
  const [ignoredChanges, setIgnoredChanges] = useState(0);
  // The next cursor position, and the `value` for which it is set. When the user selects a mention in a sheet, `value`
  // contains it one render later.
  const [cursorMove, setCursorMove] = useState(() => (input.autoFocus ? cursorAtEnd(text) : undefined));
  const cursor = selection && selection.start === selection.end ? selection.end : 0;

  const stylesOf = {
    plain: undefined,
    mention: [styles.mention, { color: linkColor }],
    link: [{ color: linkColor }, linkStyle],
  };

  function select(next: Selection) {
    setSelection(next);
    setCursorMove(undefined);
  }

  function change(shown: string) {
    if (isLateChange(field.current)) setIgnoredChanges(ignoredChanges + 1);
    else setValue(applyEdit(text, shown, selection?.start));
  }

  function choose(mention: Mention) {
    if (keywordAt(text, cursor) === null) return;
    const next = withMention(text, cursor, mention);
    const afterMention = { start: next.cursor, end: next.cursor };
    setValue(next.value);
    setSelection(afterMention);
    setCursorMove({ value: next.value, selection: afterMention });
    field.current?.focus();
  }

  return (
    <View>
      <ColouredInput
        key={ignoredChanges}
        ref={field}
        multiline
        // On iOS the key would insert a line break, though it says "done". On Android it is a key for line breaks.
        submitBehavior={input.returnKeyType === 'done' && device.os === 'ios' ? 'blurAndSubmit' : undefined}
        aria-label={placeholder}
        placeholder={placeholder}
        placeholderTextColor={quiet}
        maxFontSizeMultiplier={1.5}
        style={[styles.field, { color: colors.primaryTextColor, backgroundColor: colors.backgroundColor }, style]}
        {...input}
        autoFocus={input.autoFocus && ignoredChanges === 0}
        onFocus={(event) => {
          onFocus();
          input.onFocus?.(event);
        }}
        onBlur={(event) => {
          onBlur();
          input.onBlur?.(event);
        }}
        pieces={parseFieldText(text).map((piece) => ({ text: piece.text, style: stylesOf[piece.kind] }))}
        onChangeText={change}
        selection={cursorMove?.value === text ? cursorMove.selection : undefined}
        onSelectionChange={({ nativeEvent }) => select(nativeEvent.selection)}
      />
      <Suggestions keyword={isBlurred ? null : keywordAt(text, cursor)} onChoose={choose} />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { ...textStyles.lead, minHeight: MIN_TOUCH_SIZE, padding: 12, textAlignVertical: 'top' },
  mention: { fontFamily: 'Inter700' },
});
