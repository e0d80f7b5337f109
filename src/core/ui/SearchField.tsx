import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { radius, space } from '../theme/size';
import { useTheme } from '../theme/theme';
import { FormTextInput } from './FormTextInput';
import { Icon } from './Icon';

/** For a search that filters the list below while the user types. */
export function SearchField(field: Omit<ComponentProps<typeof FormTextInput>, 'children'>) {
  const { accent } = useTheme();
  return (
    <FormTextInput
      autoCorrect={false}
      autoCapitalize="none"
      returnKeyType="search"
      textInputViewStyle={styles.pill}
      separatorStyle={styles.errorArea}
      {...field}
    >
      <Icon name="search" size={18} color={accent} style={styles.magnifier} />
    </FormTextInput>
  );
}

const styles = StyleSheet.create({
  pill: { borderRadius: radius.round },
  errorArea: { minHeight: space.s },
  magnifier: { marginRight: space.m },
});
