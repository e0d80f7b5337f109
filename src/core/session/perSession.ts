import { session } from './session';

/** Something kept in memory, of which every session gets a fresh one: `const drafts = perSession(() => new Map())`. */
export function perSession<Kept extends object>(make: () => Kept): () => Kept {
  const kept = new WeakMap<AbortSignal, Kept>();
  return () => {
    const signal = session.signal();
    if (!kept.has(signal)) kept.set(signal, make());
    return kept.get(signal)!;
  };
}
