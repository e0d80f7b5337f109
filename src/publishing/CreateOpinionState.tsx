import { ProgressStrip } from './ProgressStrip';
import { useOpinionContext } from './useOpinionContext';

/** Shows the progress under the header while an opinion is being sent. */
export function CreateOpinionState() {
  const current = useOpinionContext((operation) => operation);
  return current ? <ProgressStrip operation={current} /> : null;
}
