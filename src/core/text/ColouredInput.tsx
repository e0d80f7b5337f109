import { BottomSheetTextInput, useBottomSheetInternal } from '@gorhom/bottom-sheet';
import type { Ref } from 'react';
import { type StyleProp, Text, TextInput, type TextInputProps, type TextStyle } from 'react-native';

export type ColouredInputProps = Omit<TextInputProps, 'value' | 'children'> & {
  /** Its text. */
  pieces: { text: string; style: StyleProp<TextStyle> }[];
  ref: Ref<TextInput>;
};

/** A field whose text has several looks. It is not told the selection: a phone moves the cursor with the text. */
export function ColouredInput({ pieces, selection: _, ...input }: ColouredInputProps) {
  // A sheet makes room for the keyboard only for a field of its own kind.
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
