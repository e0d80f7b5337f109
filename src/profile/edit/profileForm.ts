import { allOf, isDate, isEmailAddress, isUsername, isWebAddress, rule, type Rules } from '@/core/form/rules';
import type { Civility, ProfileEditData, User } from '@/core/records/profile';

/** The values of the profile form. An empty text means that there is no value. */
export type ProfileForm = {
  prof_title: string;
  prof_description: string;
  prof_email: string;
  prof_site_web: string;
  user_civility: Civility | '';
  /** The given name. */
  user_surname: string;
  /** The family name. */
  user_name: string;
  user_username: string;
  user_ville: string;
  /** For a person the `Sort_Order` of a country, for a page an `ip_country_id`. */
  user_pays: number | null;
  prof_phone: string;
  prof_birthday: string;
  user_email: string;
  /** Only for pages. */
  user_visible: boolean | undefined;
  categories: number[];
};

/** If there is only a family name, as for pages, it is shown in the field of the given name, and sent as such. */
export function profileFormOf(record: ProfileEditData | User): ProfileForm {
  const { profile, user_name, user_visible } = record;
  const user_surname = record.user_surname?.trim(); // some records contain only spaces
  return {
    prof_title: profile?.prof_title ?? '',
    prof_description: profile?.prof_description ?? '',
    prof_email: profile?.prof_email ?? '',
    prof_site_web: profile?.prof_site_web ?? '',
    user_civility: record.user_civility ?? '',
    user_surname: user_surname || user_name || '',
    user_name: (user_surname && user_name) || '',
    user_username: record.user_username ?? '',
    user_ville: record.user_ville ?? '',
    user_pays: Number(record.user_pays) || null,
    prof_phone: profile?.prof_phone ?? '',
    prof_birthday: profile?.prof_birthday ?? '',
    user_email: record.user_email ?? '',
    user_visible: user_visible == null || user_visible === '' ? undefined : !!user_visible,
    categories: ('categories' in record && record.categories) || [],
  };
}

/** The body of the update. */
export const updateRequestOf = (form: ProfileForm) => ({ ...form, prof_country: form.user_pays });

export const profileRules: Rules<ProfileForm> = {
  prof_email: rule((typed) => !typed || isEmailAddress(typed), 'profilEdit:emailError'),
  prof_site_web: rule((typed) => !typed || isWebAddress(typed), 'profilEdit:siteError'),
  user_surname: rule(Boolean, 'profilEdit:surNameRequiredError'),
  user_username: allOf(
    rule(Boolean, 'profilEdit:usernameRequiredError'),
    rule(isUsername, 'profilEdit:usernameRegexError'),
  ),
  prof_birthday: rule((typed) => !typed || isDate(typed), 'profilEdit:birthdayError'),
};
