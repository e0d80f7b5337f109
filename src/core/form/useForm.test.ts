import { act, renderHook } from '@testing-library/react-native';
import { rule } from './rules';
import { useForm } from './useForm';

const required = rule(Boolean, 'agora:required');
const rules = () => ({ name: required, town: required });

type ErrorDisplay = NonNullable<Parameters<typeof useForm>[2]>['errorDisplay'];

async function start(errorDisplay?: ErrorDisplay) {
  const { result } = await renderHook(() => useForm({ name: '', town: '', note: '' }, rules, { errorDisplay }));
  return result.current;
}

type Started = Awaited<ReturnType<typeof start>>;
const blurTown = (form: Started) => form.handleBlur('town');
const changeNote = (form: Started) => form.set({ note: 'x' });
const submit = (form: Started) => form.validate();

it.each([
  ['onBlur', [changeNote], []],
  ['onBlur', [blurTown], ['town']],
  ['onBlur', [blurTown, submit], ['name', 'town']],
  ['firstOnSubmit', [blurTown], []],
  ['firstOnSubmit', [submit], ['name']],
  ['oneAtATime', [blurTown], ['town']],
  ['oneAtATime', [blurTown, submit], ['name']],
  ['oneAtATime', [submit, blurTown], ['name']], // submitting has moved the focus from the town to the name
  ['always', [changeNote], ['name', 'town']],
  ['always', [blurTown], ['name', 'town']],
] as const)('with "%s", after %p, shows the errors of %p', async (errorDisplay, actions, invalid) => {
  const form = await start(errorDisplay);
  await act(() => actions.forEach((action) => action(form)));
  expect(Object.keys(form.store.getState().errors)).toEqual(invalid);
  await act(() => form.set({ name: 'Awa', town: 'Abidjan' }));
  expect(form.store.getState().errors).toEqual({});
});

it('shows no error while the user edits a form that was valid when it was submitted', async () => {
  const form = await start('firstOnSubmit');
  await act(() => form.set({ name: 'Awa', town: 'Abidjan' }));
  await act(() => void form.validate());
  await act(() => form.set({ name: '', town: '' }));
  expect(form.store.getState().errors).toEqual({});
});

it('keeps the user’s changes when the values load, except those that were changed back', async () => {
  const form = await start();
  await act(() => form.set({ town: 'Bouaké', note: 'x' }));
  await act(() => form.set({ note: '' }));
  await act(() => form.setLoadedValues({ name: 'Awa', town: 'Abidjan', note: 'Old' }));
  expect(form.values()).toEqual({ name: 'Awa', town: 'Bouaké', note: 'Old' });
  await act(() => form.set({ town: '' }));
  expect(form.changes()).toEqual({ town: '' });
});

it('keeps a server error until a rejected field changes or a valid form is submitted', async () => {
  const form = await start();
  const serverErrors = () => Object.keys(form.store.getState().serverErrors);
  await act(() => form.setServerErrors({ name: 'Taken' }));
  await act(() => form.set({ town: 'Abidjan' }));
  await act(() => form.validate()); // invalid: the name is empty
  expect(serverErrors()).toEqual(['name']);
  await act(() => form.set({ name: 'Awa' }));
  expect(serverErrors()).toEqual([]);
  await act(() => form.setServerErrors({ name: 'Taken' }));
  await act(() => form.validate()); // valid
  expect(serverErrors()).toEqual([]);
});

it('accepts invalid initial values until the user changes them', async () => {
  const { result } = await renderHook(() =>
    useForm({ name: '', town: 'Invalid' }, () => ({
      name: required,
      town: rule((town) => town === 'Abidjan', 'agora:required'),
    })),
  );
  const form = result.current;
  const submittedErrors = () => {
    form.validate();
    return Object.keys(form.store.getState().errors);
  };
  await act(() => expect(submittedErrors()).toEqual(['name'])); // an empty initial value is not accepted
  await act(() => form.set({ town: 'Invalid too' }));
  await act(() => expect(submittedErrors()).toEqual(['name', 'town']));
  await act(() => form.setLoadedValues({ name: 'Awa', town: 'Invalid too' })); // now it is an initial value
  await act(() => expect(submittedErrors()).toEqual([]));
});
