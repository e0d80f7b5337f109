import { ApiFailure } from '@/core/api/ApiFailure';
import { validationErrors } from '@/core/form/rules';
import { text } from '@/i18n/i18n';
import { emptyForm, nicknameOf, pageRules, refusalText } from './pageForm';

test.each([
  ['Le Petit Café', 'le_petit_café'],
  ['Mon Café ', 'mon_café_'],
])('the name "%s" gives the nickname "%s"', (typed, nickname) => {
  expect(nicknameOf(typed)).toBe(nickname);
});

const validForm = { ...emptyForm, user_name: 'A', user_username: 'a', prof_description: 'B', user_email: 'A+b@c-d.FR' };

test.each([
  [{}, undefined],
  [{ user_name: '', user_email: '' }, 'user_name'],
  [{ user_username: '', prof_description: '' }, 'user_username'],
  [{ prof_description: '' }, 'prof_description'],
  [{ user_email: 'a@b.f' }, 'user_email'],
])('with %j the first invalid field is %s', (change, field) => {
  expect(Object.keys(validationErrors({ ...validForm, ...change }, pageRules))[0]).toBe(field);
});

test.each([
  [{ errors: { user_username: ['x'], user_email: ['y'] } }, text('profilParam:thisNicknameIsAlreadyInUse')],
  [{ errors: { user_email: ['Taken', 'y'] } }, 'Taken'],
  [{ errors: { user_email: [{}] } }, text('opinion:anErrorHasOccurredTryAgain')],
  [null, text('opinion:anErrorHasOccurredTryAgain')],
])('the refusal %j is shown as "%s"', (answer, shown) => {
  expect(refusalText(new ApiFailure('status', '', { status: 422, answer }))).toBe(shown);
});
