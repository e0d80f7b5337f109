import { useEffect, useState } from 'react';
import { session } from '@/core/session/session';
import { onSessionEnded, restoreSession } from '@/core/session/sessionLife';
import { persisted } from '@/core/store/persisted';
import { changeLanguage } from '@/i18n/i18n';
import { phoneLanguage } from '@/platform/device';
import { loadFontFiles } from '@/platform/fontFiles';
import { presentPushes } from '@/platform/push';
import { customFonts } from './fonts';
import { loadRemoteSettings } from './remoteSettings';
import { restInBackground } from './startup/every';

let ready: Promise<unknown> | undefined;
let isReady = false;

/** Whoever opens the sign-in screen is spoken to as by the phone. */
function onSignedOut() {
  changeLanguage(phoneLanguage().startsWith('fr') ? 'fr' : 'en');
}

async function restore() {
  await Promise.all([loadFontFiles(customFonts), persisted.restored, restoreSession()]);
  if (!session.state().access_token) onSignedOut();
  isReady = true;
}

/** What happens once, when the program has loaded; nothing in it waits for another. */
export function begin() {
  ready = restore();
  presentPushes();
  restInBackground();
  setTimeout(loadRemoteSettings); // the first frame goes first
  onSessionEnded(() => {
    onSignedOut();
    void loadRemoteSettings(); // they went with everything else that was stored
  });
}

/** True once the fonts and the stored state are there, and it is known who is signed in: the first frame waits. */
export function useIsReady() {
  const [canDraw, setCanDraw] = useState(isReady);
  useEffect(() => {
    void ready?.then(() => setCanDraw(true));
  }, []);
  return canDraw;
}
