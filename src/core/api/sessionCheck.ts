// Breaks an import cycle: after a 401 `call` checks the session, and that check is itself a `call`. `refreshUser`
// registers it here.

let check: () => Promise<unknown> = async () => {};

export function registerSessionCheck(sessionCheck: typeof check) {
  check = sessionCheck;
}

/**
 * After a 401, waits for the session check. If the token is invalid, the session ends and aborts the request: no error
 * is shown, and unsent data is kept.
 */
export const checkSession = () => check();
