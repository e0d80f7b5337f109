import { Platform } from 'react-native';

/**
 * The timeout of requests. By default iOS ends a request after a minute without data, but a payment may wait longer for
 * the user. 0 means none: on Android a timeout would limit the whole request, even while data is being sent.
 */
export const REQUEST_TIMEOUT_MS = Platform.OS === 'ios' ? 10 * 60_000 : 0;
