import { Switch as NativeSwitch, type SwitchProps } from 'react-native';
import { color } from '../theme/color';
import { useTheme } from '../theme/theme';

type Props = Omit<SwitchProps, 'trackColor' | 'thumbColor'> & {
  /** What it switches. */
  label: string;
};

export function Switch({ label, ...props }: Props) {
  const { isLightMode, colors } = useTheme();
  const web = { activeThumbColor: color.white }; // a browser colours the thumb by itself
  return (
    <NativeSwitch
      aria-label={label}
      trackColor={{ true: color.primary, false: isLightMode ? colors.grayLight : colors.borderColor }}
      thumbColor={color.white}
      {...web}
      {...props}
    />
  );
}
