import { act, renderHook } from '@testing-library/react-native';
import { emptyAccount } from './accountRequests';
import { useAccountForm } from './useAccountForm';
import { editUsername } from './username';

const complete = {
  user_surname: 'Éloïse',
  user_username: 'elo-1',
  user_email: 'elo@mail.example',
  user_email_confirm: 'elo@mail.example',
  user_password: '  eight888',
  user_password_confirm: '  eight888',
};

const chosen = { user_langue: 'fr', user_pays: 42, phone_prefix: '+225' } as const;

async function start(typed: Partial<typeof complete> = {}) {
  const { result } = await renderHook(() => useAccountForm({ ...emptyAccount, ...chosen }));
  await act(() => result.current.form.set(typed));
  return {
    leave: (field: Parameters<typeof result.current.onFieldLeft>[0], text?: string) =>
      act(() => {
        if (text !== undefined) result.current.form.set({ [field]: text });
        result.current.form.handleBlur(field);
        result.current.onFieldLeft(field);
      }),
    validate: async () => {
      let isValid = false;
      await act(() => {
        isValid = result.current.form.validate();
      });
      return isValid;
    },
    username: () => result.current.form.values().user_username,
    errors: () => Object.entries(result.current.form.store.getState().errors),
  };
}

it('derives the username from the names until the user types one', async () => {
  const { leave, username } = await start();
  await leave('user_surname', 'Anne-Marie');
  expect(username()).toBe('AnneMarie');
  await leave('user_name', "O'Neil Diallo");
  expect(username()).toBe('AnneMarieONeilDiallo');
  await leave('user_username', 'anne');
  await leave('user_name', 'Diallo');
  expect(username()).toBe('anne');
  await leave('user_username', '');
  await leave('user_name', 'Diallo');
  expect(username()).toBe('AnneMarieDiallo');
});

it.each([
  { typed: {}, error: undefined },
  { typed: { user_email_confirm: 'Elo@Mail.example' }, error: undefined },
  { typed: { user_surname: '', user_email: 'x' }, error: ['user_surname', 'register:surnameError'] },
  { typed: { user_username: '' }, error: ['user_username', 'register:usernameError'] },
  { typed: { user_email: 'elo@mail' }, error: ['user_email', 'register:emailError'] },
  { typed: { user_email_confirm: 'eli@mail.example' }, error: ['user_email_confirm', 'register:confirmEmailError'] },
  { typed: { user_password: '  seven77  ' }, error: ['user_password', 'register:passwordError'] },
  // Passwords are sent untrimmed: the user would not know the real one.
  { typed: { user_password: 'eight888' }, error: ['user_password_confirm', 'register:confirmPasswordError'] },
])('shows only the first error for $typed', async ({ typed, error }) => {
  const { validate, errors } = await start({ ...complete, ...typed });
  expect(await validate()).toBe(!error);
  expect(errors()).toEqual(error ? [error] : []);
});

it('shows one error at a time, for the field that the user has just left', async () => {
  const { leave, errors } = await start();
  await leave('user_surname', '');
  await leave('user_email', 'elo');
  expect(errors()).toEqual([['user_email', 'register:emailError']]);
  await leave('user_password', 'eight888');
  expect(errors()).toEqual([]);
});

it.each([
  { before: 'ab', typed: 'ab_-9', then: 'ab_-9' },
  { before: 'ab', typed: 'ab ', then: 'ab' },
  { before: 'ab', typed: 'abé', then: 'ab' },
  { before: 'a'.repeat(19), typed: 'a'.repeat(20), then: 'a'.repeat(19) }, // the longest username
  { before: 'a'.repeat(25), typed: 'a'.repeat(24), then: 'a'.repeat(24) }, // a derived username can be shortened
  { before: 'zoé.k', typed: 'zoé.', then: 'zoé.' }, // so can one that an older rule allowed
  { before: 'zoé.k', typed: 'zoé!', then: 'zoé.k' },
  { before: 'a', typed: '', then: '' },
])('an edit of "$before" to "$typed" gives "$then"', ({ before, typed, then }) => {
  expect(editUsername(typed, before)).toBe(then);
});
