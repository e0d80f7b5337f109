import { appleIdentity, googleIdentity, microsoftIdentity } from './providers';

// The providers' names go into different fields, and only Apple's address keeps its capitals: see `providers.ts`.
it.each([
  {
    identity: googleIdentity({ id: '7', email: 'Ann@Mail.example', given_name: 'Ann', name: 'Ann Lee', picture: 'p' }),
    sent: {
      user_email: 'ann@mail.example',
      user_oauth_provider: 'google',
      user_oauth_id: '7',
      user_surname: 'Ann',
      user_name: 'Ann Lee',
      prof_picture: 'p',
    },
  },
  {
    identity: microsoftIdentity({ sub: '7', email: 'Ann@Mail.example', familyname: 'Lee', givenname: 'Ann' }),
    sent: {
      user_email: 'ann@mail.example',
      user_oauth_provider: 'microsoft',
      user_oauth_id: '7',
      user_surname: 'Lee',
      user_name: 'Ann',
    },
  },
  { identity: microsoftIdentity({ sub: '7' }), sent: { user_oauth_provider: 'microsoft', user_oauth_id: '7' } },
  {
    identity: appleIdentity({ user: '7', email: 'Ann@Mail.example', givenName: null, familyName: null }),
    sent: {
      user_email: 'Ann@Mail.example',
      user_oauth_provider: 'apple',
      user_oauth_id: '7',
      user_surname: null,
      user_name: null,
      prof_picture: null,
    },
  },
])('maps an identity from $sent.user_oauth_provider to the fields of the request', ({ identity, sent }) => {
  expect(identity).toEqual(sent);
});
