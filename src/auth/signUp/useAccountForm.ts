import { useRef } from 'react';
import { useForm } from '@/core/form/useForm';
import type { AccountField } from './AccountInformationForm';
import type { AccountValues } from './accountRequests';
import { accountRules } from './accountRules';
import { usernameFrom } from './username';

/** Derives the username from the names when the user leaves a name field, until the user types a username. */
export function useAccountForm(start: AccountValues) {
  const form = useForm(start, accountRules, { errorDisplay: 'oneAtATime' });
  const derived = useRef('');

  function onFieldLeft(field: AccountField) {
    const { user_surname, user_name, user_username } = form.values();
    // An empty given name shows an error instead.
    const isName = field === 'user_name' || (field === 'user_surname' && user_surname);
    if (!isName || (user_username && user_username !== derived.current)) return;
    derived.current = usernameFrom(user_surname, user_name);
    form.set({ user_username: derived.current });
  }

  return { form, onFieldLeft };
}
