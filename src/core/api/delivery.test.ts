import { type DeliveryEvent, type DeliveryState, nextState } from './delivery';

it.each<[story: string, ...steps: [DeliveryEvent, DeliveryState][]]>([
  ['the user cancels before anything is sent', ['cancel', 'removed']],
  [
    'a request fails, its retry fails too, and the user deletes the item',
    ['send', 'unconfirmed'],
    ['notFound', 'queued'],
    ['reportFailure', 'failed'],
    ['retry', 'queued'],
    ['reportFailure', 'failed'],
    ['cancel', 'removed'],
  ],
  [
    'every search fails, also before the retry, and the user deletes the item',
    ['send', 'unconfirmed'],
    ['cannotTell', 'uncertain'],
    ['retry', 'retried'],
    ['cannotTell', 'uncertain'],
    ['cancel', 'removed'],
  ],
  [
    'the user deletes an item of unknown outcome during its retry, and a search shows that the server never got it',
    ['send', 'unconfirmed'],
    ['cannotTell', 'uncertain'],
    ['retry', 'retried'],
    ['cancel', 'cancelling'],
    ['notFound', 'removed'],
  ],
  [
    'the user retries, a search shows that the server never got the item, and the search before the next attempt fails',
    ['send', 'unconfirmed'],
    ['cannotTell', 'uncertain'],
    ['retry', 'retried'],
    ['notFound', 'queued'],
    ['cannotTell', 'uncertain'],
  ],
  [
    'the user retries an item of unknown outcome although no search works, and interrupts the next retry',
    ['send', 'unconfirmed'],
    ['cannotTell', 'uncertain'],
    ['retry', 'retried'],
    ['send', 'unconfirmed'],
    ['cannotTell', 'uncertain'],
    ['retry', 'retried'],
    ['reportFailure', 'stopped'],
  ],
  [
    'after a restart of the app, a search shows that the server never got the item',
    ['send', 'unconfirmed'],
    ['cannotTell', 'uncertain'],
    ['notFound', 'failed'],
  ],
  [
    'the user interrupts the request, then retries',
    ['send', 'unconfirmed'],
    ['reportFailure', 'stopped'],
    ['retry', 'unconfirmed'],
  ],
  [
    'the user interrupts the request, and a search shows that the server never got the item',
    ['send', 'unconfirmed'],
    ['reportFailure', 'stopped'],
    ['notFound', 'failed'],
  ],
  [
    'the user interrupts the request, and every search fails',
    ['send', 'unconfirmed'],
    ['reportFailure', 'stopped'],
    ['cannotTell', 'uncertain'],
  ],
  [
    'the user interrupts the request and deletes the item, which the server never got',
    ['send', 'unconfirmed'],
    ['reportFailure', 'stopped'],
    ['cancel', 'cancelling'],
    ['notFound', 'removed'],
  ],
  [
    'the user deletes the item while it is being sent, and every search fails',
    ['send', 'unconfirmed'],
    ['cancel', 'cancelling'],
    ['reportFailure', 'uncertain'],
  ],
  [
    'a follow-up request fails after the server got the item, and the user deletes the item',
    ['send', 'unconfirmed'],
    ['confirm', 'delivered'],
    ['cancel', 'removed'],
  ],
])('%s', (_, ...steps) => {
  let state: DeliveryState = 'queued';
  const states = steps.map(([event]) => (state = nextState(state, event)));
  expect(states).toEqual(steps.map(([, expected]) => expected));
});
