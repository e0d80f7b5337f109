import { showAlert } from '@/platform/dialogs';
import { ApiFailure } from '../api/ApiFailure';
import { goneFailure } from '../api/goneCheck';
import { showFailure, showDefaultFailure, showGoneAlert } from './showFailure';

jest.mock('@/platform/dialogs', () => ({ showAlert: jest.fn() }));

it.each([
  ['offline', /^Aucune connexion/],
  ['timeout', /^Désolé,Une erreur/],
  ['unreadable', /^Désolé,Une erreur/],
  ['incomplete', /^Désolé,Une erreur/],
  ['refused', /^Désolé,Code faux$/],
  ['aborted', /^$/],
] as const)('names the connection or the refusal only if that was the cause: %s', (kind, message) => {
  jest.clearAllMocks();
  showFailure(new ApiFailure(kind, ''), 'Désolé', 'Code faux');
  expect(jest.mocked(showAlert).mock.calls.join()).toMatch(message);
});

it('does not suggest to try again if the content was deleted', () => {
  jest.clearAllMocks();
  showDefaultFailure(goneFailure());
  expect(jest.mocked(showAlert).mock.calls).toEqual([['Désolé', "Ce contenu n'est plus disponible."]]);
});

it('quotes only the beginning of a long text', () => {
  jest.clearAllMocks();
  showGoneAlert('Le marché ouvre. '.repeat(200));
  expect(jest.mocked(showAlert).mock.calls[0]![1]).toMatch(/^Ce contenu.*\n\n"Le marché.{50,150}\.\.\."$/);
});
