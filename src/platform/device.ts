import { nativeApplicationVersion } from 'expo-application';
import Constants from 'expo-constants';
import { brand } from 'expo-device';
import { getLocales } from 'expo-localization';
import { Platform } from 'react-native';

export const device: { os: 'ios' | 'android' | 'web'; brand: string | null; appVersion: string } = {
  os: Platform.OS === 'ios' || Platform.OS === 'android' ? Platform.OS : 'web',
  brand,
  // A browser knows no installed program; there the version of the build stands.
  appVersion: nativeApplicationVersion ?? Constants.expoConfig?.version ?? '',
};

/** The first language of the phone with its region, such as "fr-CI". */
export function phoneLanguage(): string {
  return getLocales()[0]?.languageTag ?? '';
}
