import { showAlert } from '@/platform/dialogs';
import { ApiFailure } from '../api/ApiFailure';
import { gone } from '../api/goneCheck';
import { showFailure, showDefaultFailure, tellGone } from './showFailure';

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
  showDefaultFailure(gone());
  expect(jest.mocked(showAlert).mock.calls).toEqual([['Désolé', "Ce contenu n'est plus disponible."]]);
});

it('quotes of long words as much as tells which they were', () => {
  jest.clearAllMocks();
  tellGone('Le marché ouvre. '.repeat(200));
  expect(jest.mocked(showAlert).mock.calls[0]![1]).toMatch(/^Ce contenu.*\n\n"Le marché.{50,150}\.\.\."$/);
});
