import { validationErrors } from '@/core/form/rules';
import { type AccountValues, emptyAccount } from './accountRequests';
import { registerRules } from './registerRules';

const complete = {
  ...emptyAccount,
  user_langue: 'fr' as const,
  user_pays: null,
  phone_prefix: '',
  user_surname: 'Ann',
  user_username: 'Ab_c1',
  user_email: 'ann@mail.example',
  user_email_confirm: 'ann@mail.example',
  user_password: 'eight888',
  user_password_confirm: 'eight888',
};

it.each([
  { typed: {}, errors: {} },
  { typed: { user_username: '' }, errors: { user_username: 'profilEdit:usernameRequiredError' } },
  { typed: { user_username: 'abc' }, errors: { user_username: 'profilEdit:nickNameError' } },
  { typed: { user_username: 'ab-cd' }, errors: { user_username: 'profilEdit:usernameRegexError' } },
  {
    typed: { user_surname: '', user_email_confirm: 'Ann@mail.example' },
    errors: { user_surname: 'login:error.front', user_email_confirm: 'register:error.email.different' },
  },
  {
    typed: { user_password: 'seven77', user_password_confirm: '' },
    errors: { user_password: 'login:error.short', user_password_confirm: 'login:error.front' },
  },
  { typed: { user_password: 'eight888 ' }, errors: { user_password_confirm: 'register:error.password.different' } },
])('a form with $typed has the errors $errors', ({ typed, errors }) => {
  const values: AccountValues = { ...complete, ...typed };
  expect(validationErrors(values, registerRules(values))).toEqual(errors);
});
