import { act, renderHook } from '@testing-library/react-native';
import { rule } from './rules';
import { useForm } from './useForm';

const required = rule(Boolean, 'agora:required');
const rules = () => ({ name: required, town: required });

async function start(told?: 'left' | 'first' | 'one' | 'all') {
  const { result } = await renderHook(() => useForm({ name: '', town: '', note: '' }, rules, told));
  return result.current;
}

type Started = Awaited<ReturnType<typeof start>>;
const leaveTown = (form: Started) => form.leave('town');
const changeNote = (form: Started) => form.set({ note: 'x' });
const send = (form: Started) => form.isRight();

it.each([
  ['left', [changeNote], []],
  ['left', [leaveTown], ['town']],
  ['left', [leaveTown, send], ['name', 'town']],
  ['first', [leaveTown], []],
  ['first', [send], ['name']],
  ['one', [leaveTown], ['town']],
  ['one', [leaveTown, send], ['name']],
  ['one', [send, leaveTown], ['name']], // the focus has moved from the town to the name
  ['all', [changeNote], ['name', 'town']],
  ['all', [leaveTown], ['name', 'town']],
] as const)('a form that tells "%s" after %p has faults in %p', async (told, deeds, wrong) => {
  const form = await start(told);
  await act(() => deeds.forEach((deed) => deed(form)));
  expect(Object.keys(form.store.getState().faults)).toEqual(wrong);
  await act(() => form.set({ name: 'Awa', town: 'Abidjan' }));
  expect(form.store.getState().faults).toEqual({});
});

it('says nothing while a form that was right is changed, unless it tells all', async () => {
  const form = await start('first');
  await act(() => form.set({ name: 'Awa', town: 'Abidjan' }));
  await act(() => void form.isRight());
  await act(() => form.set({ name: '', town: '' }));
  expect(form.store.getState().faults).toEqual({});
});

it('keeps what was changed when the rest arrives, but not what was changed back', async () => {
  const form = await start();
  await act(() => form.set({ town: 'Bouaké', note: 'x' }));
  await act(() => form.set({ note: '' }));
  await act(() => form.fill({ name: 'Awa', town: 'Abidjan', note: 'Old' }));
  expect(form.values()).toEqual({ name: 'Awa', town: 'Bouaké', note: 'Old' });
  await act(() => form.set({ town: '' }));
  expect(form.changes()).toEqual({ town: '' });
});

it('keeps a refusal until what was judged changes, or goes out once more', async () => {
  const form = await start();
  const refusals = () => Object.keys(form.store.getState().refusals);
  await act(() => form.refuse({ name: 'Taken' }));
  await act(() => form.set({ town: 'Abidjan' }));
  await act(() => form.isRight());
  expect(refusals()).toEqual(['name']);
  await act(() => form.set({ name: 'Awa' }));
  expect(refusals()).toEqual([]);
  await act(() => form.refuse({ name: 'Taken' }));
  await act(() => form.isRight());
  expect(refusals()).toEqual([]);
});

it('judges what was there before only once it is changed', async () => {
  const { result } = await renderHook(() =>
    useForm({ name: '', town: 'An old one' }, () => ({
      ...rules(),
      town: rule((typed) => typed === 'Abidjan', 'agora:required'),
    })),
  );
  const form = result.current;
  const faults = () => {
    form.isRight();
    return Object.keys(form.store.getState().faults);
  };
  await act(() => expect(faults()).toEqual(['name']));
  await act(() => form.set({ town: 'An old on' }));
  await act(() => expect(faults()).toEqual(['name', 'town']));
  await act(() => form.fill({ name: 'Awa', town: 'An old on' }));
  await act(() => expect(faults()).toEqual([]));
});
