import { useRef } from 'react';
import type { Form } from '@/core/form/useForm';
import { type Fault, faultOf, firstFault } from './accountFaults';
import type { AccountValues } from './accountRequests';
import type { AccountField } from './AccountInformationForm';
import { usernameFrom } from './username';

/** Tells one fault at a time, and makes a username of the names until somebody types one. */
export function useAccountChecks(form: Form<AccountValues>) {
  const derived = useRef('');

  const tell = (fault: Fault | undefined, shouldFocus: boolean) => {
    form.tell(fault ? { [fault.field]: fault.text } : {});
    if (fault && shouldFocus) form.focus(fault.field);
  };

  const deriveUsername = () => {
    const { user_surname, user_name, user_username } = form.values();
    if (user_username !== '' && user_username !== derived.current) return;
    derived.current = usernameFrom(user_surname, user_name);
    form.set({ user_username: derived.current });
  };

  return {
    onLeave(field: AccountField) {
      if (field === 'user_name') return deriveUsername();
      const fault = faultOf(field, form.values());
      if (field === 'user_surname' && !fault) deriveUsername();
      tell(fault, false);
    },
    isComplete() {
      const fault = firstFault(form.values());
      tell(fault, true);
      return !fault;
    },
  };
}
