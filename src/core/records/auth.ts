import type { Answer } from './page';
import type { FullUser } from './profile';

/** A country of the sign-up form; not the list of Country. */
export type SignupCountry = {
  Sort_Order: number | string;
  Commo_Name: string;
  French_Name: string;
  /** With +. */
  ITU_T_Telephone_Code?: string;
};

export type SignupCountriesAnswer = { countries: SignupCountry[] };

/** A SignupCountry in the phone's pickers. */
export type CountryChoice = {
  label: string;
  /** Sort_Order */
  value: number;
  /** ITU_T_Telephone_Code */
  key: string;
};

/** On a refusal there is no token; the texts belong under the fields. */
export type LoginAnswer = {
  success: boolean;
  access_token?: string;
  error?: { user_email?: string; user_password?: string };
};

export type EmailConfirmationAnswer = { success: boolean; message?: string; error?: { user_email?: string } };

/** `email` is the address that the code was mailed to. */
export type PasswordCodeAnswer = Answer<{ email: string }>;

export type SignedInUserAnswer = Answer<{ user: FullUser }>;
