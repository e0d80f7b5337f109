import { fireEvent, render, screen } from '@testing-library/react-native';
import { showAlert } from '@/platform/dialogs';
import { RelationButton } from './RelationButton';

jest.mock('@/platform/dialogs');

it('tells a failure, and keeps the second half of a double tap off the next button', async () => {
  const clock = jest.spyOn(performance, 'now').mockReturnValue(1000);
  const next = jest.fn();
  await render(
    <>
      <RelationButton text="First" act={() => Promise.reject(new Error())} />
      <RelationButton text="Next" act={next} />
    </>,
  );
  const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
  await press('First');
  await press('Next');
  expect(showAlert).toHaveBeenCalledTimes(1);
  expect(next).not.toHaveBeenCalled();

  clock.mockReturnValue(1500);
  await press('Next');
  expect(next).toHaveBeenCalledTimes(1);
});
