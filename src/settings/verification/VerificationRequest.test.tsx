import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { showToast } from '@/platform/dialogs';
import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import { pickMedia } from '@/platform/picker';
import { alertMessages } from '../../../tests/alertMessages';
import { openScreen } from '../../../tests/openScreen';
import { VerificationRequest } from './VerificationRequest';

jest.mock('@/platform/dialogs');
jest.mock('@/platform/picker');

// The form is empty, so a request that is submitted only shows the first error.
const submitted = ['Entrez votre nom et prénom légal.'];

it.each([
  ['is submitted when the photo arrives', () => {}, submitted, 0],
  [
    'must be submitted again after a change',
    () => fireEvent.changeText(screen.getByLabelText('Votre nom legal*'), 'Diallo'),
    [],
    0,
  ],
  ['is cancelled with a notice when the user leaves', () => screen.unmount(), [], 1],
])('a request that waits for a photo %s', async (_, doNext, alerts, toasts) => {
  jest.clearAllMocks();
  let arrive!: (photo: MediaFile) => void;
  jest.mocked(pickMedia).mockReturnValue(new Promise((resolve) => (arrive = resolve)));
  await render(<VerificationRequest />, { wrapper: openScreen() });
  await fireEvent.press(screen.getAllByLabelText('Ajouter le recto du document')[0]!);
  await fireEvent.press(screen.getByText('Soumettre'));
  await doNext();
  await act(async () => arrive(mediaFile('file:///front.jpg')));
  expect({ alerts: alertMessages(), toasts: jest.mocked(showToast).mock.calls.length }).toEqual({ alerts, toasts });
});
