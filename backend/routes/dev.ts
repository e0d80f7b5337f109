import { accountByUsername } from '../core/accounts';
import { notFound, refuse } from '../core/answers';
import { routes } from '../core/routes';
import { fillLongLists } from '../seeds/fillLongLists';

/** Calls for tests. The app never uses them. */
export default routes({
  'POST dev/reset open': ({ state }) => state.reset(),

  'POST dev/fill open': ({ state }) => fillLongLists(state),

  'POST dev/rule open': ({ state, body }) => {
    const [method, path] = [body.text('method'), body.text('path')];
    if (!method || !path) refuse({ message: 'A rule needs method and path' }, 422);
    state.rules.push({
      method: method.toUpperCase(),
      path,
      times: body.int('times') ?? 1,
      status: body.int('status'),
      delay: body.int('delay') ?? 0,
      body: body.json('body'),
      drop: body.flag('drop') === 1,
      lose: body.flag('lose') === 1,
    });
  },

  /** Signs in without a password. */
  'POST dev/as open': ({ state, body }) => {
    const user = accountByUsername(state, body.text('username')) ?? notFound('No such user');
    return { access_token: state.signIn(user), user_id: user.user_id };
  },

  'POST dev/clock open': ({ state, body }) => {
    state.clock.advance(body.int('ms') ?? refuse({ message: 'A whole number of ms' }, 422));
    return { now: state.clock.now() };
  },

  'POST dev/live open': ({ state, body }) =>
    state.live.setFaults({
      close: body.flag('close') === 1,
      code: body.int('code'),
      mute: body.flag('mute') === 1,
    }),

  'GET dev/mails open': ({ state }) => ({ mails: state.mails }),

  /** All payments that the payment service was asked for. */
  'GET dev/payments open': ({ state }) => ({ payments: state.payments.all() }),
});
