import { showAlert } from '@/platform/dialogs';

/** The messages of all dialogs so far. For tests that mock `@/platform/dialogs`. */
export const alertMessages = () => jest.mocked(showAlert).mock.calls.map(([, message]) => message);
