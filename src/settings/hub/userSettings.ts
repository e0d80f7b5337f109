import { queryOptions } from '@tanstack/react-query';
import { createStore } from 'zustand/vanilla';
import { serialQueue } from '@/async/serialQueue';
import { hasBadStatus, hitFullTimeout } from '@/core/api/ApiFailure';
import { settingsKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { UserSettings } from '@/core/records/settings';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { changeLanguage } from '@/i18n/i18n';
import type { Language } from '@/i18n/texts';
import { getUserSettings, setUserSettings } from '../api';

// The stored record holds only what the back end has said or taken. A choice lies over it until its save has ended.

export const settingsLoad = queryOptions({
  queryKey: settingsKeys.own,
  async queryFn({ signal }) {
    storage.userSettings.set(await getUserSettings(session.state().user.user_id, signal));
    return null;
  },
  retry: (failures, failure) => failures < 3 && !hasBadStatus(failure) && !hitFullTimeout(failure),
});

export const unsaved = perSession(() => createStore<Partial<UserSettings>>(() => ({})));

const saves = perSession(() => ({ inTurn: serialQueue(), latest: new Map<keyof UserSettings, object>() }));

/** Shown at once. Saves leave one at a time, so that the back end is left with the last choice. */
export function saveSetting<Name extends keyof UserSettings>(name: Name, value: UserSettings[Name]): Promise<void> {
  const choice = { [name]: value };
  const [signal, shown, line] = [session.signal(), unsaved(), saves()];
  const isOvertaken = () => line.latest.get(name) !== choice;

  async function save() {
    if (isOvertaken()) return;
    try {
      await setUserSettings(choice, signal);
      void queryClient.cancelQueries(settingsLoad); // its answer may be older than this save
      storage.userSettings.update((stored) => ({ ...stored, ...choice }) as UserSettings);
    } catch (failure) {
      if (!isOvertaken()) showDefaultFailure(failure);
    }
    if (!isOvertaken()) shown.setState(({ [name]: _, ...others }) => others, true);
    // After a failure too: it may be the answer alone that was lost.
    if (!signal.aborted) void queryClient.invalidateQueries(settingsLoad);
  }

  shown.setState(choice);
  line.latest.set(name, choice);
  return line.inTurn('save', save);
}

/** The app speaks it from now on, whether or not the back end learns of it. */
export function chooseLanguage(language: Language): Promise<void> {
  changeLanguage(language);
  session.dispatch({ type: 'UPDATE_LANGAGE', payload: language });
  return saveSetting('user_lang_session', language);
}
