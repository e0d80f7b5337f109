import { type AccountValues, createAccountRequest, storeUserRequest } from './accountRequests';

const values: AccountValues = {
  user_langue: 'fr',
  user_surname: 'Nina ',
  user_name: '',
  user_username: 'Nina',
  user_email: 'Nina@Mail.example',
  user_email_confirm: 'nina@mail.example ',
  user_password: ' eight888 ',
  user_password_confirm: ' eight888 ',
  user_civility: 'F',
  user_pays: 42,
  phone_prefix: '+225',
  phone: '0102',
  user_ville: '',
};

it('sends the values as typed, but the e-mail addresses in lower case', () => {
  expect(Object.entries(createAccountRequest(values, '192.0.2.1'))).toEqual([
    ['api_key', expect.stringMatching(/^[A-Z0-9]{8}$/)],
    ['user_name', ''],
    ['user_surname', 'Nina '],
    ['user_username', 'Nina'],
    ['user_email', 'nina@mail.example'],
    ['user_email_confirm', 'nina@mail.example '],
    ['user_password', ' eight888 '],
    ['user_password_confirm', ' eight888 '],
    ['user_ville', ''],
    ['user_civility', 'F'],
    ['user_langue', 'fr'],
    ['user_ip', '192.0.2.1'],
    ['prof_email', 'nina@mail.example'],
    ['prof_phone', '+2250102'],
    ['user_pays', 42],
    ['prof_country', 42],
  ]);
  expect(Object.entries(storeUserRequest(values))).toEqual([
    ['user_name', ''],
    ['user_surname', 'Nina '],
    ['user_username', 'Nina'],
    ['user_email', 'nina@mail.example'],
    ['user_email_confirm', 'nina@mail.example'],
    ['user_password', ' eight888 '],
    ['user_password_confirm', ' eight888 '],
    ['user_ville', ''],
    ['prof_telephone', '+2250102'],
    ['user_pays', 42],
    ['user_civility', 'F'],
    ['user_langue', 'fr'],
  ]);
});

it.each([
  ['+33 6 01', '+33 6 01'],
  ['0033601', '0033601'],
  ['225 07 01', '+225 07 01'],
])('does not put the prefix before the country code of %s', (phone, sent) =>
  expect(createAccountRequest({ ...values, phone_prefix: '+225', phone }, '').prof_phone).toBe(sent),
);

it('sends a number without a prefix, but no prefix without a number, and null for a cleared choice', () => {
  const without = { ...values, phone_prefix: '', user_pays: null, user_civility: null, user_langue: null };
  expect(createAccountRequest(without, '')).toMatchObject({
    prof_phone: '0102',
    user_pays: null,
    prof_country: null,
    user_civility: null,
    user_langue: null,
  });
  expect(createAccountRequest({ ...values, phone: '' }, '').prof_phone).toBe('');
  expect(storeUserRequest({ ...values, phone: '' }).prof_telephone).toBe('');
  expect(storeUserRequest({ ...without, user_pays: '' })).toMatchObject({ prof_telephone: '0102', user_pays: '' });
});
