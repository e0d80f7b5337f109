import { queryOptions, useQuery } from '@tanstack/react-query';
import { call } from '@/core/api/call';
import { rowsOf } from '@/core/api/checks';
import { profileKeys } from '@/core/cache/keys';
import type { SignupCountriesAnswer } from '@/core/records/auth';
import type { User } from '@/core/records/profile';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';

async function fetchCountries(signal: AbortSignal) {
  const { countries } = await call<SignupCountriesAnswer>('api/get-countries', { signal, bare: true });
  return rowsOf(countries, ({ Commo_Name }) => typeof Commo_Name === 'string');
}

/** The countries that people live in. */
export const countriesQuery = queryOptions({
  queryKey: profileKeys.countries,
  queryFn: ({ signal }) => fetchCountries(signal),
});

/** Where a user lives. People and pages number the countries by different lists. */
export function useCountryName({ user_pays, user_type }: Pick<User, 'user_pays' | 'user_type'>): string | null {
  const isPage = user_type === 'PAGE';
  const { data: ofPeople } = useQuery({ ...countriesQuery, enabled: !!user_pays && !isPage });
  const ofPages = useStored(storage.countryList);
  const name = isPage
    ? ofPages?.find(({ ip_country_id }) => ip_country_id === user_pays)?.ip_country_name
    : ofPeople?.find(({ Sort_Order }) => Number(Sort_Order) === user_pays)?.Commo_Name;
  return (user_pays && name) || null;
}
