import { ApiFailure } from '@/core/api/call';
import { text } from '@/i18n/i18n';
import { emptyForm, firstWrongField, refusalText, typedInto } from './pageForm';

test('the nickname follows the name, also after an edit by hand, and nothing else', () => {
  let form = typedInto(emptyForm, 'user_name', 'Le Petit Café');
  expect(form).toMatchObject({ user_name: 'Le Petit Café', user_username: 'le_petit_café' });
  form = typedInto(typedInto(form, 'user_username', 'Mon Café '), 'prof_description', 'Du café');
  expect(form.user_username).toBe('mon_café_');
  expect(typedInto(form, 'user_name', 'Le Café').user_username).toBe('le_café');
});

const right = { ...emptyForm, user_name: 'A', user_username: 'a', prof_description: 'B', user_email: 'A+b@c-d.FR' };

test.each([
  [{}, undefined],
  [{ user_name: '  ', user_email: '' }, 'user_name'],
  [{ user_username: '', prof_description: '' }, 'user_username'],
  [{ prof_description: '\n' }, 'prof_description'],
  [{ user_email: 'a@b.fr ' }, 'user_email'],
  [{ user_email: 'a@b.f' }, 'user_email'],
])('with %j the first wrong field is %s', (change, field) => {
  expect(firstWrongField({ ...right, ...change })).toBe(field);
});

test.each([
  [{ errors: { user_username: ['x'], user_email: ['y'] } }, text('profilParam:thisNicknameIsAlreadyInUse')],
  [{ errors: { user_email: ['Taken', 'y'] } }, 'Taken'],
  [{ errors: { user_email: [{}] } }, text('opinion:anErrorHasOccurredTryAgain')],
  [null, text('opinion:anErrorHasOccurredTryAgain')],
])('the refusal %j is told as "%s"', (answer, told) => {
  expect(refusalText(new ApiFailure('status', '', { status: 422, answer }))).toBe(told);
});
