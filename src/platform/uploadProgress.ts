import { Platform } from 'react-native';

/** On Android, React Native's `ProgressRequestBody` counts each byte twice. Check this at each upgrade. */
const COUNTS_PER_BYTE = Platform.OS === 'android' ? 2 : 1;

/** The progress of an upload, from 0 to 1. */
export const uploadProgress = ({ loaded, total }: { loaded: number; total: number }) =>
  total ? loaded / COUNTS_PER_BYTE / total : 0;
