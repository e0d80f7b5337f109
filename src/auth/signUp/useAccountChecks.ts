import { useRef } from 'react';
import type { UseFormReturn } from 'react-hook-form';
import { type Fault, faultOf, firstFault } from './accountFaults';
import type { AccountValues } from './accountRequests';
import type { AccountField } from './AccountInformationForm';
import { usernameFrom } from './username';

/** Tells one fault at a time, and makes a username of the names until somebody types one. */
export function useAccountChecks(form: UseFormReturn<AccountValues>) {
  const derived = useRef('');

  const tell = (fault: Fault | undefined, shouldFocus: boolean) => {
    form.clearErrors();
    if (fault) form.setError(fault.field, { message: fault.text }, { shouldFocus });
  };

  const deriveUsername = () => {
    const { user_surname, user_name, user_username } = form.getValues();
    if (user_username !== '' && user_username !== derived.current) return;
    derived.current = usernameFrom(user_surname, user_name);
    form.setValue('user_username', derived.current);
  };

  return {
    onLeave(field: AccountField) {
      if (field === 'user_name') return deriveUsername();
      const fault = faultOf(field, form.getValues());
      if (field === 'user_surname' && !fault) deriveUsername();
      tell(fault, false);
    },
    isComplete() {
      const fault = firstFault(form.getValues());
      tell(fault, true);
      return !fault;
    },
  };
}
