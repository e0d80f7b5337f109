import { ProgressStrip } from './ProgressStrip';
import { useOpinionContext } from './useOpinionContext';

/** The strip under the header while an opinion is on its way. */
export function CreateOpinionState() {
  const shown = useOpinionContext((operation) => operation);
  return shown ? <ProgressStrip operation={shown} /> : null;
}
