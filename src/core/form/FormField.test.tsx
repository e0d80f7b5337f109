import { fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import { FormField } from './FormField';
import { useForm } from './useForm';

it.each([
  { kind: 'email', left: 'awa k' },
  { kind: 'password', left: ' awa k ' },
] as const)('the blanks around what is typed are part of a password alone: $kind', async ({ kind, left }) => {
  const { result } = await renderHook(() => useForm({ name: '' }));
  await render(<FormField form={result.current} name="name" kind={kind} placeholder="profilEdit:firstName" />);
  const field = screen.getByLabelText('Prénoms');
  for (const typed of [' awa ', ' awa k ']) {
    await fireEvent.changeText(field, typed);
    expect(field.props.value).toBe(typed); // another word may follow
  }
  expect(result.current.values().name).toBe(left);
  await fireEvent(field, 'blur');
  expect(field.props.value).toBe(left);
});
