import { settings } from '@/platform/settings';
import { profileCode, readProfileCode } from './profileCode';

const ben = { user_id: 2, user_surname: 'Ben', user_name: 'Whitaker', user_username: 'ben' };
const changed = (fields: object) => JSON.stringify({ ...JSON.parse(profileCode(ben)), ...fields });

test('a code holds its members in the order that other apps write', () => {
  const link = `${settings.WEB_URL}/profiles/user/ben`;
  expect(profileCode(ben)).toBe(
    `{"user_id":2,"user_surname":"Ben","user_name":"Whitaker","user_username":"ben","link":"${link}"}`,
  );
});

test.each([
  ['its own code', profileCode(ben), 2],
  ['a web link', `${settings.WEB_URL}/profiles/user/ben`, undefined],
  ['nothing', 'null', undefined],
  ['the link of somebody else', changed({ user_username: 'awa' }), undefined],
  ['the link of another place', changed({ link: 'https://example.org/profiles/user/ben' }), undefined],
  ['no id', changed({ user_id: undefined }), undefined],
  ['a path for an id', changed({ user_id: '2/../3' }), undefined],
  ['a part of an id', changed({ user_id: 2.5 }), undefined],
  ['an id of nobody', changed({ user_id: 0 }), undefined],
])('of %s it tells %#', (_name, text, user_id) => expect(readProfileCode(text)).toBe(user_id));
