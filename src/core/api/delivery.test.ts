import { type DeliveryEvent, type DeliveryState, next } from './delivery';

it.each<[story: string, ...steps: [DeliveryEvent, DeliveryState][]]>([
  ['the user cancels before anything is sent', ['cancel', 'removed']],
  [
    'a request surely fails, so does its retry, and the user gives up',
    ['send', 'unconfirmed'],
    ['notFound', 'queued'],
    ['reportFailure', 'failed'],
    ['retry', 'queued'],
    ['reportFailure', 'failed'],
    ['cancel', 'removed'],
  ],
  [
    'no search can tell, not before the retry either, and the user gives up',
    ['send', 'unconfirmed'],
    ['cannotTell', 'uncertain'],
    ['retry', 'queued'],
    ['cannotTell', 'uncertain'],
    ['cancel', 'removed'],
  ],
  [
    'a search after the next start finds that it never arrived',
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
    'the user interrupts the request, which never arrived',
    ['send', 'unconfirmed'],
    ['reportFailure', 'stopped'],
    ['notFound', 'failed'],
  ],
  [
    'the user interrupts the request, and no search can tell',
    ['send', 'unconfirmed'],
    ['reportFailure', 'stopped'],
    ['cannotTell', 'uncertain'],
  ],
  [
    'the user interrupts the request and gives up; it never arrived',
    ['send', 'unconfirmed'],
    ['reportFailure', 'stopped'],
    ['cancel', 'cancelling'],
    ['notFound', 'removed'],
  ],
  [
    'the user gives up, and no search can tell',
    ['send', 'unconfirmed'],
    ['cancel', 'cancelling'],
    ['reportFailure', 'uncertain'],
  ],
  [
    'a follow-up request fails after the item has arrived, and the user gives up',
    ['send', 'unconfirmed'],
    ['confirm', 'delivered'],
    ['cancel', 'removed'],
  ],
])('%s', (_, ...steps) => {
  let state: DeliveryState = 'queued';
  const states = steps.map(([event]) => (state = next(state, event)));
  expect(states).toEqual(steps.map(([, expected]) => expected));
});
