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

test.each([
  ['its own code', profileCode(ben), 2],
  ['a web link', `${settings.WEB_URL}/profiles/user/ben`, undefined],
  ['an empty value', 'null', undefined],
  ['the link of another user', changed({ user_username: 'awa' }), undefined],
  ['the link of another web site', changed({ link: 'https://example.org/profiles/user/ben' }), undefined],
  ['a missing id', changed({ user_id: undefined }), undefined],
  ['a path instead of an id', changed({ user_id: '2/../3' }), undefined],
  ['an id with decimals', changed({ user_id: 2.5 }), undefined],
  ['the id 0', changed({ user_id: 0 }), undefined],
])('reads %s', (_name, text, user_id) => expect(readProfileCode(text)).toBe(user_id));
