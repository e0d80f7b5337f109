import { Platform } from 'react-native';

/**
 * An iPhone would end a request after a minute without a word, but a payment waits longer for its user. None elsewhere:
 * on Android it would be for all of a request, however much of it moves.
 */
export const REQUEST_LIMIT_MS = Platform.OS === 'ios' ? 10 * 60_000 : 0;
