import { EmptyState } from './EmptyState';
import { goneText } from './showFailure';

/** In place of what has been deleted, or is not for this user any more. */
export const GoneState = () => <EmptyState icon={{ name: 'alert-circle' }} text={goneText()} />;
