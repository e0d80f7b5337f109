import { settings } from '@/platform/settings';
import { profileCode, readProfileCode } from './profileCode';

const ben = { user_id: 2, user_surname: 'Ben', user_name: 'Whitaker', user_username: 'ben' };
const changed = (fields: object) => JSON.stringify({ ...JSON.parse(profileCode(ben)), ...fields });

test('a code contains its fields in the order that other users’ apps write', () => {
  const link = `${settings.WEB_URL}/profiles/user/ben`;
  expect(profileCode(ben)).toBe(
    `{"user_id":2,"user_surname":"Ben","user_name":"Whitaker","user_username":"ben","link":"${link}"}`,
  );
});

test('reads a code of the app', () => expect(readProfileCode(profileCode(ben))).toBe(ben.user_id));

test.each([
  ['a web link', `${settings.WEB_URL}/profiles/user/ben`],
  ['an empty value', 'null'],
  ['the link of another user', changed({ user_username: 'awa' })],
  ['the link of another web site', changed({ link: 'https://example.org/profiles/user/ben' })],
  ['a missing id', changed({ user_id: undefined })],
  ['a path instead of an id', changed({ user_id: '2/../3' })],
  ['an id with decimals', changed({ user_id: 2.5 })],
  ['the id 0', changed({ user_id: 0 })],
])('rejects %s', (_name, text) => expect(readProfileCode(text)).toBeUndefined());
