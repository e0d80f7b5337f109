import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { ErrorBoundary } from './ErrorBoundary';

it('shows the fallback after an error, and the children again after a retry', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {}); // React reports the error
  const onError = jest.fn();
  let isBroken = true;
  function Content() {
    if (isBroken) throw new Error('Broken');
    return <Text>Content</Text>;
  }
  await render(
    <ErrorBoundary onError={onError} fallback={(retry) => <Text onPress={retry}>Retry</Text>}>
      <Content />
    </ErrorBoundary>,
  );
  expect(onError).toHaveBeenCalledTimes(1);
  isBroken = false;
  await fireEvent.press(screen.getByText('Retry'));
  expect(screen.getByText('Content')).toBeOnTheScreen();
});
