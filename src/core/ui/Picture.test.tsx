import { fireEvent, render, screen } from '@testing-library/react-native';
import { act } from 'react';
import { openScreen } from '../../../tests/openScreen';
import { Picture, retryPictures } from './Picture';

it('is asked for again after a failure, each time that pictures are', async () => {
  const uri = 'https://a.ci/a.jpg';
  await render(<Picture uri={uri} label="" testID="picture" />, { wrapper: openScreen() });
  const shown = () => JSON.stringify(screen.getByTestId('picture', { includeHiddenElements: true }).props.source);
  for (let time = 0; time < 2; time++) {
    expect(shown()).toContain(uri);
    await fireEvent(screen.getByTestId('picture', { includeHiddenElements: true }), 'error');
    expect(shown()).not.toContain(uri);
    await act(async () => retryPictures());
  }
  expect(shown()).toContain(uri);
});
