import { ProgressStrip } from './ProgressStrip';
import { useStoryContext } from './useStoryContext';

/** The strip over one's own stories while a new one is on its way. */
export function PublishStoryState() {
  const shown = useStoryContext((operation) => operation);
  return shown ? <ProgressStrip operation={shown} /> : null;
}
