import { useState } from 'react';
import { type StyleProp, StyleSheet, Text, TextInput, type TextStyle, View } from 'react-native';
import type { ColouredInputProps } from './ColouredInput';

/**
 * Replaces a bold font by a stroke. Bold letters are wider, so the text would no longer match that of the real field.
 */
function withSameWidth(style: StyleProp<TextStyle>, field: TextStyle | undefined): TextStyle {
  const { fontFamily, ...rest } = StyleSheet.flatten(style) ?? {};
  return fontFamily && fontFamily !== field?.fontFamily ? ({ ...rest, WebkitTextStroke: '0.5px' } as TextStyle) : rest;
}

/**
 * A field in a browser has only one style. So its text is transparent, and a coloured copy behind it shows the text and
 * sets the height.
 */
export function ColouredInput({ pieces, style, ...input }: ColouredInputProps) {
  const [scrolled, setScrolled] = useState(0);
  const flatStyle = StyleSheet.flatten(style);
  const transparent = { color: 'transparent', backgroundColor: 'transparent', caretColor: flatStyle?.color };
  return (
    <View>
      <Text aria-hidden style={[flatStyle, styles.copy]}>
        <Text style={{ position: 'relative', top: -scrolled }}>
          {pieces.map((piece, index) => (
            <Text key={index} style={withSameWidth(piece.style, flatStyle)}>
              {piece.text}
            </Text>
          ))}
          {'\u200b' /* keeps an empty last line */}
        </Text>
      </Text>
      <TextInput
        {...input}
        value={pieces.map((piece) => piece.text).join('')}
        onScroll={({ target }) => setScrolled((target as unknown as HTMLElement).scrollTop)}
        style={[flatStyle, StyleSheet.absoluteFill, styles.field, transparent]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  copy: { overflow: 'hidden' },
  field: { outlineStyle: 'solid', outlineWidth: 0, scrollbarWidth: 'none' } as TextStyle,
});
