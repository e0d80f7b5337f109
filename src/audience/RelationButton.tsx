import { useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { color } from '@/core/theme/color';
import { space, textStyles } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { type Glyph, Icon } from '@/core/ui/Icon';
import { showDefaultFailure } from '@/core/ui/showFailure';

const ICONS = {
  ask: { name: 'user-plus' },
  end: { name: 'user-x' },
  done: { name: 'user-check' },
  becomeFan: { set: 'MaterialCommunityIcons', name: 'arrow-collapse' },
  endFan: { set: 'MaterialCommunityIcons', name: 'link-variant-off' },
  unlock: { name: 'unlock' },
} satisfies Record<string, Glyph>;

export type RelationButtonProps = {
  text: string;
  label?: string;
  icon?: keyof typeof ICONS;
  variant?: 'filled' | 'outlined' | 'danger';
  /** The button is busy until the promise settles, and shows a rejection. Without `onPress`, it is inactive. */
  onPress?: () => Promise<unknown> | void;
};

/**
 * Changes a relation. Until the answer arrives, the button keeps the text that the user has pressed, although the
 * record already shows the new relation.
 */
export function RelationButton({ style, ...buttonProps }: RelationButtonProps & { style?: StyleProp<ViewStyle> }) {
  const { accent, danger } = useTheme();
  const [pressed, setPressed] = useState<RelationButtonProps>();
  const { text, label, icon, variant = 'outlined', onPress } = pressed ?? buttonProps;
  const tint = { filled: color.white, outlined: accent, danger }[variant];

  const handlePress = () => {
    const running = onPress?.();
    if (!running) return;
    setPressed(buttonProps);
    void running.catch(showDefaultFailure).finally(() => setPressed(undefined));
  };

  return (
    <Button
      text={text.trim()}
      label={label}
      variant={variant === 'filled' ? 'filled' : 'outlined'}
      icon={icon && !pressed ? () => <Icon {...ICONS[icon]} size={14} color={tint} style={styles.icon} /> : undefined}
      disabled={!!pressed}
      inactive={!onPress}
      onPress={handlePress}
      style={[styles.button, !!pressed && styles.busy, { borderColor: tint }, style]}
      buttonTextStyle={[styles.text, { color: tint }]}
    />
  );
}

const styles = StyleSheet.create({
  button: { paddingHorizontal: space.xs },
  busy: { paddingRight: space.s }, // the spinner needs more room than the icon
  icon: { marginRight: -space.xs },
  text: { fontSize: textStyles.note.fontSize },
});
