import { fireEvent, render, screen } from '@testing-library/react-native';
import { act } from 'react';
import { openScreen } from '../../../tests/openScreen';
import { withAbortAndTimeout } from '../api/withAbortAndTimeout';
import { Picture, retryPictures } from './Picture';

type ShownPicture = { isRequested: () => boolean; load: () => Promise<void>; fail: (error?: string) => Promise<void> };

const answer = () => withAbortAndTimeout({ anonymous: true }, async () => {});
const loseRequest = (isExternal = false) =>
  withAbortAndTimeout({ anonymous: true, isExternal }, () => Promise.reject()).catch(() => {});

const show = async (...uris: string[]) => {
  const pictures = uris.map((uri) => <Picture key={uri} uri={uri} label="" testID={uri} />);
  await render(<>{pictures}</>, { wrapper: openScreen() });
  return uris.map((uri) => {
    const picture = () => screen.getByTestId(uri, { includeHiddenElements: true });
    return {
      isRequested: () => JSON.stringify(picture().props.source).includes(uri),
      load: () => fireEvent(picture(), 'load', { nativeEvent: { source: { width: 3, height: 2 } } }),
      fail: (error = 'timeout') => fireEvent(picture(), 'error', { nativeEvent: { error } }),
    };
  }) as [ShownPicture, ...ShownPicture[]];
};

/** Longer than a request may still fail after an outage, and than the interval between two retries. */
const AFTER_OUTAGE_MS = 151_000;
const AFTER_INTERVAL_MS = 21_000;

let startedAt = Date.now();
beforeEach(() => {
  startedAt += 3_600_000; // the clock must not run backwards from one test to the next
  jest.useFakeTimers({ now: startedAt, doNotFake: ['queueMicrotask'] });
});
afterEach(() => jest.useRealTimers());

it('is requested again after a failure: on pull to refresh, and when other requests succeed again', async () => {
  const [picture] = await show('https://a.ci/a.jpg');
  for (const recover of [answer, () => loseRequest().then(answer), async () => retryPictures()]) {
    await picture.fail('HttpException(Too Many Requests, status code: 429)');
    expect(picture.isRequested()).toBe(false);
    await act(recover);
    expect(picture.isRequested()).toBe(true);
    jest.advanceTimersByTime(AFTER_OUTAGE_MS);
  }
  await picture.fail();
  await act(answer);
  expect(picture.isRequested()).toBe(false); // the file may be broken
});

it('is retried once after each outage, though other pictures and external hosts fail later', async () => {
  const [broken, ...others] = await show('https://a.ci/broken.jpg', 'https://a.ci/1.jpg', 'https://a.ci/2.jpg');
  await broken.fail();
  for (const other of others) {
    await act(() => loseRequest().then(answer));
    expect(broken.isRequested()).toBe(true);

    await broken.fail();
    await other.fail();
    jest.advanceTimersByTime(AFTER_INTERVAL_MS);
    await loseRequest(true);
    await act(answer);
    expect({ broken: broken.isRequested(), other: other.isRequested() }).toEqual({ broken: false, other: true });
    jest.advanceTimersByTime(AFTER_INTERVAL_MS);
  }
});

it('is retried in a second outage that only pictures notice, if it has loaded in between', async () => {
  const [picture] = await show('https://a.ci/b.jpg');
  for (const outage of ['first', 'second']) {
    await picture.fail();
    await act(answer);
    expect({ outage, isRequested: picture.isRequested() }).toEqual({ outage, isRequested: true });
    await picture.load();
    jest.advanceTimersByTime(AFTER_OUTAGE_MS);
  }
});

it.each([
  { phone: 'Android', error: 'HttpException(Not Found, status code: 404)' },
  { phone: 'an iPhone', error: 'Download marked as failed because of invalid response status code 404' },
])('is not retried if the server has no such file, on $phone', async ({ error }) => {
  const [picture] = await show('https://a.ci/missing.jpg');
  await picture.fail(error);
  await act(() => loseRequest().then(answer));
  expect(picture.isRequested()).toBe(false);
});
