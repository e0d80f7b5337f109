import { opinionKeys } from './keys';
import { queryClient } from './queryClient';

/**
 * The feeds reload when they are opened next. Reloading an open feed would move the opinion that the user is reading.
 */
export const markFeedsStale = () =>
  void queryClient.invalidateQueries({ queryKey: opinionKeys.lists(), refetchType: 'none' });
