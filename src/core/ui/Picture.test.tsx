import { fireEvent, render, screen } from '@testing-library/react-native';
import { act } from 'react';
import { openScreen } from '../../../tests/openScreen';
import { within } from '../api/within';
import { Picture, retryPictures } from './Picture';

const answer = () => within({ open: true }, async () => {});
const fail = () => within({ open: true }, () => Promise.reject()).catch(() => {});

beforeEach(() => jest.useFakeTimers({ doNotFake: ['queueMicrotask'] }));
afterEach(() => jest.useRealTimers());

it('is asked for again after a failure: when the user or the phone says so, and when requests get through again', async () => {
  const uri = 'https://a.ci/a.jpg';
  await render(<Picture uri={uri} label="" testID="picture" />, { wrapper: openScreen() });
  const picture = () => screen.getByTestId('picture', { includeHiddenElements: true });
  const isAsked = () => JSON.stringify(picture().props.source).includes(uri);
  for (const again of [answer, () => fail().then(answer), async () => retryPictures()]) {
    await fireEvent(picture(), 'error');
    expect(isAsked()).toBe(false);
    await act(again);
    expect(isAsked()).toBe(true);
    jest.advanceTimersByTime(61_000);
  }
  await fireEvent(picture(), 'error');
  await act(answer);
  expect(isAsked()).toBe(false); // it may be broken for good
});
