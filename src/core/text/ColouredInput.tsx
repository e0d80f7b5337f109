import { BottomSheetTextInput, useBottomSheetInternal } from '@gorhom/bottom-sheet';
import type { Ref } from 'react';
import { type StyleProp, Text, TextInput, type TextInputProps, type TextStyle } from 'react-native';

export type ColouredInputProps = Omit<TextInputProps, 'value' | 'children'> & {
  /** The text, in pieces with a style each. */
  pieces: { text: string; style: StyleProp<TextStyle> }[];
  ref: Ref<TextInput>;
};

/**
 * A text field with several styles, such as coloured mentions. It ignores `selection`, since a phone moves the cursor
 * with the text.
 */
export function ColouredInput({ pieces, selection: _, ...input }: ColouredInputProps) {
  // A bottom sheet makes room for the keyboard only if the field is a `BottomSheetTextInput`.
  const Field = useBottomSheetInternal(true) ? (BottomSheetTextInput as unknown as typeof TextInput) : TextInput;
  return (
    <Field {...input}>
      <Text>
        {pieces.map(({ text, style }, index) => (
          <Text key={index} style={style}>
            {text}
          </Text>
        ))}
      </Text>
    </Field>
  );
}
