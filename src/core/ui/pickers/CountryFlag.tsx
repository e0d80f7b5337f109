import { StyleSheet } from 'react-native';
import type { Country } from '../../records/app';
import { wp } from '../../theme/size';
import { useTheme } from '../../theme/theme';
import { Icon } from '../Icon';
import { Picture } from '../Picture';

const SIZE = 15;

/** The flag of a country, or a globe if it has none. */
export function CountryFlag({ country }: { country: Country }) {
  const { quiet } = useTheme();
  if (!country.ip_country_flag) return <Icon name="globe" size={SIZE} color={quiet} />;
  return <Picture uri={country.ip_country_flag} label="" ratio={1} contentFit="contain" style={styles.flag} />;
}

const styles = StyleSheet.create({ flag: { width: wp(SIZE), backgroundColor: 'transparent' } });
