import { Platform } from 'react-native';

/** React Native's `ProgressRequestBody` counts each byte twice on Android. Look at it at each upgrade. */
const COUNTED = Platform.OS === 'android' ? 2 : 1;

/** The progress of an upload, from 0 to 1. */
export const sentPart = ({ loaded, total }: { loaded: number; total: number }) =>
  total ? loaded / COUNTED / total : 0;
