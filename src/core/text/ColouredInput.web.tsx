import { useState } from 'react';
import { type StyleProp, StyleSheet, Text, TextInput, type TextStyle, View } from 'react-native';
import type { ColouredInputProps } from './ColouredInput';

/** Bold letters are wider, and the cursor would no longer stand where it seems to. */
function sameWidth(style: StyleProp<TextStyle>, field: TextStyle | undefined): TextStyle {
  const { fontFamily, ...look } = StyleSheet.flatten(style) ?? {};
  return fontFamily && fontFamily !== field?.fontFamily ? ({ ...look, WebkitTextStroke: '0.5px' } as TextStyle) : look;
}

/** A browser's field has one look: so it is clear, and lies over a text that has the colours and gives it its height. */
export function ColouredInput({ pieces, style, ...input }: ColouredInputProps) {
  const [scrolled, setScrolled] = useState(0);
  const look = StyleSheet.flatten(style);
  const clear = { color: 'transparent', backgroundColor: 'transparent', caretColor: look?.color };
  return (
    <View>
      <Text aria-hidden style={[look, styles.under]}>
        <Text style={{ position: 'relative', top: -scrolled }}>
          {pieces.map((piece, index) => (
            <Text key={index} style={sameWidth(piece.style, look)}>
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
        style={[look, StyleSheet.absoluteFill, styles.over, clear]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  under: { overflow: 'hidden' },
  over: { outlineStyle: 'solid', outlineWidth: 0, scrollbarWidth: 'none' } as TextStyle,
});
