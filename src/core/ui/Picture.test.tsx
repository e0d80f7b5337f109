import { fireEvent, render, screen } from '@testing-library/react-native';
import { act } from 'react';
import { openScreen } from '../../../tests/openScreen';
import { withAbortAndTimeout } from '../api/withAbortAndTimeout';
import { Picture, retryPictures } from './Picture';

const answer = () => withAbortAndTimeout({ anonymous: true }, async () => {});
const fail = () => withAbortAndTimeout({ anonymous: true }, () => Promise.reject()).catch(() => {});

const show = async (uri: string) => {
  await render(<Picture uri={uri} label="" testID="picture" />, { wrapper: openScreen() });
  const picture = () => screen.getByTestId('picture', { includeHiddenElements: true });
  return {
    isAsked: () => JSON.stringify(picture().props.source).includes(uri),
    breakOff: (error = 'timeout') => fireEvent(picture(), 'error', { nativeEvent: { error } }),
  };
};

beforeEach(() => jest.useFakeTimers({ doNotFake: ['queueMicrotask'] }));
afterEach(() => jest.useRealTimers());

it('is asked for again after a failure: when the user or the phone says so, and when requests get through again', async () => {
  const { isAsked, breakOff } = await show('https://a.ci/a.jpg');
  for (const again of [answer, () => fail().then(answer), async () => retryPictures()]) {
    await breakOff('HttpException(Too Many Requests, status code: 429)');
    expect(isAsked()).toBe(false);
    await act(again);
    expect(isAsked()).toBe(true);
    jest.advanceTimersByTime(151_000);
  }
  await breakOff();
  await act(answer);
  expect(isAsked()).toBe(false); // it may be broken for good
});

it.each([
  ['Android', 'HttpException(Not Found, status code: 404)'],
  ['an iPhone', 'Download marked as failed because of invalid response status code 404'],
])('is left alone when its server has said that it is gone, on %s', async (phone, error) => {
  const { isAsked, breakOff } = await show(`https://a.ci/${phone.length}.jpg`);
  await breakOff(error);
  await act(() => fail().then(answer));
  expect(isAsked()).toBe(false);
});
