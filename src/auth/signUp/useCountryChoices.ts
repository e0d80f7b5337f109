import { useEffect, useState } from 'react';
import { isUnanswered } from '@/core/api/ApiFailure';
import type { CountryChoice, SignupCountry } from '@/core/records/auth';
import { currentLanguage, inLanguage } from '@/i18n/i18n';
import type { Language } from '@/i18n/texts';
import { showAlert } from '@/platform/dialogs';
import { signupCountries } from '../api';

/** Sorted by name. Each label starts with the dialling prefix, which some countries lack. */
export function getCountries(countries: SignupCountry[], language: Language): CountryChoice[] {
  const nameOf = (country: SignupCountry) => (language === 'en' ? country.Commo_Name : country.French_Name);
  return [...countries]
    .sort((a, b) => nameOf(a).localeCompare(nameOf(b), language))
    .map((country) => {
      const key = country.ITU_T_Telephone_Code ?? '';
      return { value: Number(country.Sort_Order), key, label: key ? `(${key}) ${nameOf(country)}` : nameOf(country) };
    });
}

/** The countries of the sign-up forms, loaded once when the screen opens. An account can be created without them. */
export function useCountryChoices() {
  const [choices, setChoices] = useState<CountryChoice[]>([]);
  useEffect(() => {
    const controller = new AbortController();
    signupCountries(controller.signal).then(
      (countries) => setChoices(getCountries(countries, currentLanguage())),
      (failure: unknown) =>
        isUnanswered(failure) && showAlert(inLanguage('Erreur', 'Error'), (failure as Error).message),
    );
    return () => controller.abort();
  }, []);
  return choices;
}
