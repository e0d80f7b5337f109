import { validateDemand } from './validateDemand';

const complete = {
  givenName: 'Awa',
  familyName: 'Koné',
  birthDate: '17-05-1990',
  front: 'a',
  back: 'b',
  links: { wikipedia_page: 'x' },
};

test.each([
  [{ familyName: '', birthDate: '' }, 'profil:enterYourLegalSurnameAndName'],
  [{ birthDate: '', front: '' }, 'profil:enterYourDateOfBirth'],
  [{ front: '' }, 'profil:addAnIdentificationDocument'],
  [{ back: '', links: {} }, 'profil:addTheBackOfID'],
  [{ links: { facebook_profile: '' } }, 'profil:addAtleastOneLink'],
  [{}, undefined],
])('with %j the first error is %s', (change, error) => {
  expect(validateDemand({ ...complete, ...change })).toBe(error);
});
