import { showAlert } from '@/platform/dialogs';
import { ApiFailure } from '../api/ApiFailure';
import { gone } from '../api/gone';
import { showFailure, tellFailure } from './showFailure';

jest.mock('@/platform/dialogs', () => ({ showAlert: jest.fn() }));

it.each([
  ['offline', /^Aucune connexion/],
  ['timeout', /^Désolé,Une erreur/],
  ['unreadable', /^Désolé,Une erreur/],
  ['incomplete', /^Désolé,Une erreur/],
  ['refused', /^Désolé,Code faux$/],
  ['aborted', /^$/],
] as const)('blames the connection or the user only when it knows: %s', (kind, said) => {
  jest.clearAllMocks();
  showFailure(new ApiFailure(kind, ''), 'Désolé', 'Code faux');
  expect(jest.mocked(showAlert).mock.calls.join()).toMatch(said);
});

it('offers no further try for what has gone', () => {
  jest.clearAllMocks();
  tellFailure(gone());
  expect(jest.mocked(showAlert).mock.calls).toEqual([['Désolé', "Ce contenu n'est plus disponible."]]);
});
