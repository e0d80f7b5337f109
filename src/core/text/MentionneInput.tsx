import { type ComponentType, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, type TextInput, type TextInputProps, type TextStyle, View } from 'react-native';
import { device } from '@/platform/device';
import { TARGET, type } from '../theme/size';
import { useTheme } from '../theme/theme';
import { useMarkColor } from './background';
import { ColouredInput } from './ColouredInput';
import { edited, keywordAt, withMention } from './editing';
import { fieldForm, type Mention } from './markup';
import { type SuggestionsProps, TagSuggestions } from './TagSuggestions';
import { useIsLeft } from './useIsLeft';

const LINGER_MS = 300;

type Selection = { start: number; end: number };

type Props = Omit<TextInputProps, 'value' | 'onChangeText' | 'selection' | 'onSelectionChange' | 'children'> & {
  /** With its markup. */
  value?: string | null;
  setValue: (value: string) => void;
  ref?: Ref<TextInput>;
  /** The colour that `style` puts behind the text, so that mentions and links can be read on it. */
  sond_background?: string | null;
  /** Over the look of links. */
  linkStyle?: StyleProp<TextStyle>;
  /** For another source than the back end's search; it draws a `SuggestionList`. */
  Suggestions?: ComponentType<SuggestionsProps>;
};

/** A browser would put the cursor before the text that a field opens with. */
function behindAll(value: string) {
  const end = fieldForm(value).reduce((length, { text }) => length + text.length, 0);
  return { value, behind: { start: end, end } };
}

/**
 * A growing field in which "@" offers people and agoras to mention. Whatever scrolls around it needs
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
  const markColor = useMarkColor(sond_background);
  const field = useRef<TextInput>(null);
  useImperativeHandle(ref, () => field.current as TextInput);
  const [selection, setSelection] = useState<Selection>();
  const { isLeft, onFocus, onBlur } = useIsLeft(LINGER_MS);
  const text = value ?? '';
  // The cursor goes behind a chosen mention once the value holds it: in a sheet that is a moment later.
  const [chosen, setChosen] = useState(() => (input.autoFocus ? behindAll(text) : undefined));
  const cursor = selection && selection.start === selection.end ? selection.end : 0;

  const looks = {
    plain: undefined,
    mention: [styles.mention, { color: markColor }],
    link: [{ color: markColor }, linkStyle],
  };

  function select(next: Selection) {
    setSelection(next);
    setChosen(undefined);
  }

  function choose(mention: Mention) {
    if (keywordAt(text, cursor) === null) return;
    const next = withMention(text, cursor, mention);
    const behind = { start: next.cursor, end: next.cursor };
    setValue(next.value);
    setSelection(behind);
    setChosen({ value: next.value, behind });
    field.current?.focus();
  }

  return (
    <View>
      <ColouredInput
        ref={field}
        multiline
        // On iOS the key would add a line, although it says "done". Android has a key for new lines there.
        submitBehavior={input.returnKeyType === 'done' && device.os === 'ios' ? 'blurAndSubmit' : undefined}
        aria-label={placeholder}
        placeholder={placeholder}
        placeholderTextColor={quiet}
        maxFontSizeMultiplier={1.5}
        style={[styles.field, { color: colors.primaryTextColor, backgroundColor: colors.backgroundColor }, style]}
        {...input}
        onFocus={(event) => {
          onFocus();
          input.onFocus?.(event);
        }}
        onBlur={(event) => {
          onBlur();
          input.onBlur?.(event);
        }}
        pieces={fieldForm(text).map((stretch) => ({ text: stretch.text, style: looks[stretch.kind] }))}
        onChangeText={(shown) => setValue(edited(text, shown, selection?.start))}
        selection={chosen?.value === text ? chosen.behind : undefined}
        onSelectionChange={({ nativeEvent }) => select(nativeEvent.selection)}
      />
      <Suggestions keyword={isLeft ? null : keywordAt(text, cursor)} onChoose={choose} />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { ...type.lead, minHeight: TARGET, padding: 12, textAlignVertical: 'top' },
  mention: { fontFamily: 'Inter700' },
});
