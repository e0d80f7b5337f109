import { type ReactElement, type ReactNode, type Ref, useEffect, useId, useState } from 'react';
import {
  AccessibilityInfo,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { device } from '@/platform/device';
import { color } from '../theme/color';
import { hp, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Text } from './Text';

/** Round every field. */
export const FRAME = '#B7B6BB';

type Props = Omit<TextInputProps, 'style' | 'children'> & {
  /** To move the focus from field to field. */
  ref?: Ref<TextInput>;
  title?: string;
  error?: string;
  /** Visited: only then the frame turns red for an error. */
  touched?: boolean;
  autocomplete?: TextInputProps['autoComplete'];
  iconLeft?: () => ReactElement | null;
  /** Inside the frame, at its right end: the eye of a password, the magnifier of a search. */
  children?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
  textInputViewStyle?: StyleProp<ViewStyle>;
  iconLeftWrapperStyle?: StyleProp<ViewStyle>;
  titleWrapperStyle?: StyleProp<ViewStyle>;
  textInputWrapperStyle?: StyleProp<ViewStyle>;
  inputWrapperStyle?: StyleProp<ViewStyle>;
  textInputStyle?: StyleProp<TextStyle>;
  separatorStyle?: StyleProp<ViewStyle>;
};

export function FormTextInput({
  title,
  error,
  touched = false,
  autocomplete = 'off',
  iconLeft,
  children,
  containerStyle,
  textInputViewStyle,
  iconLeftWrapperStyle,
  titleWrapperStyle,
  textInputWrapperStyle,
  inputWrapperStyle,
  textInputStyle,
  separatorStyle,
  onFocus,
  onBlur,
  ...input
}: Props) {
  const { isLightMode, colors, accent, danger } = useTheme();
  const [isFocused, setFocused] = useState(false);
  const errorId = useId();

  // The other systems read an alert aloud by themselves.
  useEffect(() => {
    if (error && device.os === 'ios') AccessibilityInfo.announceForAccessibility(error);
  }, [error]);

  return (
    <View style={containerStyle}>
      <View
        style={[
          styles.frame,
          { backgroundColor: isLightMode ? colors.backgroundColor : colors.backgroundTextInput },
          touched && error ? styles.wrong : undefined,
          isFocused && styles.focused,
          textInputViewStyle,
        ]}
      >
        {iconLeft && <View style={[styles.icon, iconLeftWrapperStyle]}>{iconLeft()}</View>}
        <View style={[styles.column, titleWrapperStyle]}>
          {title ? (
            <View style={textInputWrapperStyle}>
              <Text weight="700" size={12} color={accent} numberOfLines={1}>
                {title}
              </Text>
            </View>
          ) : null}
          <View style={[styles.inputRow, inputWrapperStyle]}>
            <TextInput
              aria-label={title || input.placeholder}
              placeholderTextColor={FRAME}
              textContentType="none"
              autoComplete={autocomplete}
              returnKeyType="next"
              enablesReturnKeyAutomatically
              maxFontSizeMultiplier={1.5}
              style={[styles.input, { color: colors.primaryTextColor }, textInputStyle]}
              onFocus={(event) => {
                setFocused(true);
                onFocus?.(event);
              }}
              onBlur={(event) => {
                setFocused(false);
                onBlur?.(event);
              }}
              {...input}
              {...(error ? { 'aria-invalid': true, 'aria-describedby': errorId } : undefined)}
            />
          </View>
        </View>
        {children}
      </View>
      {error ? (
        <Text id={errorId} role="alert" size={12} color={danger} style={styles.error}>
          {error}
        </Text>
      ) : null}
      <View style={[styles.space, separatorStyle]} />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    width: wp(344),
    maxWidth: '100%',
    minHeight: Math.max(hp(45), 44),
    borderWidth: 1,
    borderColor: FRAME,
    borderRadius: wp(5),
  },
  wrong: { borderColor: 'red' },
  focused: { outlineWidth: 2, outlineStyle: 'solid', outlineColor: color.primary, outlineOffset: -1 },
  icon: { paddingLeft: wp(12) },
  column: { flex: 1, paddingHorizontal: wp(12), paddingVertical: hp(4) },
  inputRow: { flexDirection: 'row', alignItems: 'center' },
  // The frame shows the focus.
  input: { flex: 1, padding: 0, fontFamily: 'Inter400', fontSize: wp(14), outlineStyle: 'solid', outlineWidth: 0 },
  error: { width: wp(344), maxWidth: '100%', alignSelf: 'center', paddingTop: hp(4) },
  space: { height: hp(20) },
});
