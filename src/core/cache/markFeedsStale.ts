import { opinionKeys } from './keys';
import { queryClient } from './queryClient';

/** A feed that is being read doesn't move under the finger: it changes with its next load. */
export const markFeedsStale = () =>
  void queryClient.invalidateQueries({ queryKey: opinionKeys.lists(), refetchType: 'none' });
