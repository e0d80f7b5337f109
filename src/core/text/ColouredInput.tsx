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
export const ColouredInput = ({ pieces, selection: _, ...input }: ColouredInputProps) => (
  <TextInput {...input}>
    <Text>
      {pieces.map(({ text, style }, index) => (
        <Text key={index} style={style}>
          {text}
        </Text>
      ))}
    </Text>
  </TextInput>
);
