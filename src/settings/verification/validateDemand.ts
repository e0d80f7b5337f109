import type { TextKey } from '@/i18n/texts';
import type { VerificationDemand } from '../api';

/** The error for the first missing value. */
export function validateDemand(demand: VerificationDemand): TextKey | undefined {
  if (!demand.givenName || !demand.familyName) return 'profil:enterYourLegalSurnameAndName';
  if (!demand.birthDate) return 'profil:enterYourDateOfBirth';
  if (!demand.front) return 'profil:addAnIdentificationDocument';
  if (!demand.back) return 'profil:addTheBackOfID';
  if (!Object.values(demand.links).some(Boolean)) return 'profil:addAtleastOneLink';
  return undefined;
}
