import { fireEvent, render, screen } from '@testing-library/react-native';
import { act } from 'react';
import { openScreen } from '../../../tests/openScreen';
import { within } from '../api/within';
import { Picture, retryPictures } from './Picture';

const answer = () => within({ open: true }, async () => {});
const fail = () => within({ open: true }, () => Promise.reject()).catch(() => {});

it('is asked for again after a failure: when the user or the phone says so, and when requests get through again', async () => {
  const uri = 'https://a.ci/a.jpg';
  await render(<Picture uri={uri} label="" testID="picture" />, { wrapper: openScreen() });
  const shown = () => JSON.stringify(screen.getByTestId('picture', { includeHiddenElements: true }).props.source);
  for (let time = 0; time < 2; time++) {
    expect(shown()).toContain(uri);
    await fireEvent(screen.getByTestId('picture', { includeHiddenElements: true }), 'error');
    expect(shown()).not.toContain(uri);
    await act(answer);
    expect(shown()).not.toContain(uri); // it may be broken for good
    if (time) await act(fail);
    await act(time ? answer : async () => retryPictures());
  }
  expect(shown()).toContain(uri);
});
