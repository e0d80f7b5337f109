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

// `storage.userSettings` holds only settings that the back end has confirmed. `pendingSettings` holds the changes that
// are being saved. The settings screen shows them on top of the stored settings: an optimistic update.

export const settingsLoad = queryOptions({
  queryKey: settingsKeys.own,
  async queryFn({ signal }) {
    storage.userSettings.set(await getUserSettings(session.state().user.user_id, signal));
    return null; // the screen reads the settings from the storage
  },
  retry: (failures, failure) => failures < 3 && !hasBadStatus(failure) && !hitFullTimeout(failure),
});

export const pendingSettings = perSession(() => createStore<Partial<UserSettings>>(() => ({})));

const saves = perSession(() => ({ enqueue: serialQueue(), latest: new Map<keyof UserSettings, object>() }));

/** Shows a setting at once and saves it. Changes are sent one at a time, so that the last one wins on the back end. */
export function saveSetting<Name extends keyof UserSettings>(name: Name, value: UserSettings[Name]): Promise<void> {
  const change = { [name]: value };
  const signal = session.signal();
  const changes = pendingSettings();
  const { enqueue, latest } = saves();
  const isOutdated = () => latest.get(name) !== change;

  async function save() {
    if (isOutdated()) return;
    try {
      await setUserSettings(change, signal);
      void queryClient.cancelQueries(settingsLoad); // its answer may be older than this save
      storage.userSettings.update((stored) => ({ ...stored, ...change }) as UserSettings);
    } catch (failure) {
      if (!isOutdated()) showDefaultFailure(failure);
    }
    if (!isOutdated()) changes.setState(({ [name]: _, ...others }) => others, true);
    // The settings are reloaded after a failure too: maybe only the answer was lost.
    if (!signal.aborted) void queryClient.invalidateQueries(settingsLoad);
  }

  changes.setState(change);
  latest.set(name, change);
  return enqueue('save', save);
}

/** Changes the app's language at once. It stays changed even if the back end can't save it. */
export function chooseLanguage(language: Language): Promise<void> {
  changeLanguage(language);
  session.dispatch({ type: 'UPDATE_LANGAGE', payload: language });
  return saveSetting('user_lang_session', language);
}
