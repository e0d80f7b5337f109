import { storage } from '@/core/storage/storage';
import { placeAside, places } from './places';
import { tellOutcome } from './tellOutcome';
import { confirmTopUp } from './topUp';

/**
 * At the start of the app and at each opening of the wallet: credits what is paid, and asks after what was cancelled.
 * Only a success is told. A payment that waits for its approval waits for the user's press too.
 */
export async function resumeTopUps() {
  const paid = Object.values(places).filter((place) => place.get()?.step === 'paid');
  const cancelled = storage.cancelledTransactions.get()?.map(placeAside) ?? [];
  await Promise.all(
    [...paid, ...cancelled].map(async (place) => {
      const run = confirmTopUp(place);
      if ((await run) === 'credited') await tellOutcome(run);
    }),
  );
}
