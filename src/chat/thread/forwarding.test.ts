import { createForwarding } from './forwarding';

test('messages are forwarded in the order in which they were written, not selected', () => {
  const { store, toggle } = createForwarding();
  for (const id of [12, 30, 9, 7, 30]) toggle(id);
  expect(store.getState()).toEqual([7, 9, 12]);
});
