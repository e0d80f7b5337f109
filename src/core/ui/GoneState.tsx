import { EmptyState } from './EmptyState';
import { goneText } from './showFailure';

/** Shown instead of content that was deleted, or that the user may no longer see. */
export const GoneState = () => <EmptyState icon={{ name: 'alert-circle' }} text={goneText()} />;
