// Whether the session still stands is asked by a call too: so whoever makes that one names itself here.

let ask: () => Promise<unknown> = async () => {};

export function registerSessionCheck(by: typeof ask) {
  ask = by;
}

/**
 * A call was answered by 401, which may have reasons of its own. Where the token has ended, so does the session, and
 * with it the call: nobody is told that it was refused, and what is stored until it has left stays so.
 */
export const checkSession = () => ask();
