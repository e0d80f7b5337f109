import type { Ref } from 'react';
import { type StyleProp, StyleSheet, type TextInput, type TextInputProps, View, type ViewStyle } from 'react-native';
import { color } from '@/core/theme/color';
import { space } from '@/core/theme/size';
import { ForceLightTheme } from '@/core/theme/theme';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { useKeyboardHeight } from '@/core/ui/keyboard';

type InputProps = Omit<TextInputProps, 'style'> & {
  ref?: Ref<TextInput>;
  textError?: string;
  /** The style of the outer box. */
  style?: StyleProp<ViewStyle>;
};

/** A bordered field for a message, with its error below. */
export function RenderTextInput({ textError, style, placeholder = 'Écrire...', ...input }: InputProps) {
  return (
    <FormTextInput
      placeholder={placeholder}
      returnKeyType="default"
      error={textError}
      isWide
      touched
      containerStyle={style}
      {...input}
    />
  );
}

type Props = { messageNoSend: string; setMessageNoSend: (text: string) => void };

/** A white input bar for the bottom of a screen. It stays above the keyboard. */
export function RenderToolbar({ messageNoSend, setMessageNoSend }: Props) {
  return (
    <ForceLightTheme>
      <View style={[styles.bar, { marginBottom: useKeyboardHeight() }]}>
        <RenderTextInput value={messageNoSend} onChangeText={setMessageNoSend} placeholder="Message..." autoCorrect />
      </View>
    </ForceLightTheme>
  );
}

const styles = StyleSheet.create({
  bar: { padding: space.s, backgroundColor: color.white },
});
