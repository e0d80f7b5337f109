import type { Answer } from './page';
import type { FullUser } from './profile';

/** For the sign-up form. All other lists use `Country`. */
export type SignupCountry = {
  /** The id of the country, for example in `user_pays`. */
  Sort_Order: number | string;
  Commo_Name: string;
  French_Name: string;
  /** With a leading +. */
  ITU_T_Telephone_Code?: string;
};

export type SignupCountriesAnswer = { countries: SignupCountry[] };

/** A `SignupCountry` in the form that the phone's pickers need. */
export type CountryChoice = {
  label: string;
  /** The country's Sort_Order */
  value: number;
  /** The country's ITU_T_Telephone_Code */
  key: string;
};

/** A refusal has no token, but error texts to show under the fields. */
export type LoginAnswer = {
  success: boolean;
  access_token?: string;
  error?: { user_email?: string; user_password?: string };
};

export type EmailConfirmationAnswer = { success: boolean; message?: string; error?: { user_email?: string } };

/** `email`: the address to which the code was sent. */
export type PasswordCodeAnswer = Answer<{ email: string }>;

export type SignedInUserAnswer = Answer<{ user: FullUser }>;
