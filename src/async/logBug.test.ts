import { logBug } from './logBug';

it('prints a bug once, and no expected failure', () => {
  const logged = jest.spyOn(console, 'error').mockImplementation(() => {});
  const bug = new TypeError('x is not a function');
  for (const error of [bug, bug, new Error('No answer within 4000 ms.')]) logBug(error);
  expect(logged.mock.calls).toEqual([[bug]]);
});
