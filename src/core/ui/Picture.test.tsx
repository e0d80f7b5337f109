import { fireEvent, render, screen } from '@testing-library/react-native';
import { act } from 'react';
import { openScreen } from '../../../tests/openScreen';
import { withAbortAndTimeout } from '../api/withAbortAndTimeout';
import { Picture, retryPictures } from './Picture';

type ShownPicture = { isRequested: () => boolean; load: () => Promise<void>; fail: (error?: string) => Promise<void> };

const requestSucceeds = () => withAbortAndTimeout({ anonymous: true }, async () => {});
const requestFails = ({ isExternal = false } = {}) =>
  withAbortAndTimeout({ anonymous: true, isExternal }, () => Promise.reject()).catch(() => {});
const outage = async () => {
  await requestFails();
  await requestSucceeds();
};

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

// After an outage, pictures are retried for 150 seconds, at most every 20 seconds.
const AFTER_RETRIES_MS = 151_000;
const AFTER_INTERVAL_MS = 21_000;

let startedAt = Date.now();
beforeEach(() => {
  startedAt += 3_600_000; // the clock must not run backwards from one test to the next
  jest.useFakeTimers({ now: startedAt });
});
afterEach(() => jest.useRealTimers());

it.each([
  { event: 'another request succeeds', recover: requestSucceeds },
  { event: 'an outage is over', recover: outage },
  { event: 'the user pulls to refresh', recover: async () => retryPictures() },
])('is requested again after a failure when $event', async ({ event, recover }) => {
  const [picture] = await show(`https://a.ci/${encodeURIComponent(event)}.jpg`);
  await picture.fail('HttpException(Too Many Requests, status code: 429)');
  expect(picture.isRequested()).toBe(false);
  await act(recover);
  expect(picture.isRequested()).toBe(true);
});

it('is not retried again if the retry has failed too, since the file may be broken', async () => {
  const [picture] = await show('https://a.ci/a.jpg');
  await picture.fail();
  await act(requestSucceeds);
  await picture.fail();
  for (const pause of [AFTER_INTERVAL_MS, AFTER_RETRIES_MS]) {
    jest.advanceTimersByTime(pause);
    await act(requestSucceeds);
    expect(picture.isRequested()).toBe(false);
  }
});

it('is retried once after each outage, though other pictures and external hosts fail later', async () => {
  const [broken, ...others] = await show('https://a.ci/broken.jpg', 'https://a.ci/1.jpg', 'https://a.ci/2.jpg');
  await broken.fail();
  for (const other of others) {
    await act(outage);
    expect(broken.isRequested()).toBe(true);

    await broken.fail();
    await other.fail();
    jest.advanceTimersByTime(AFTER_INTERVAL_MS);
    await requestFails({ isExternal: true });
    await act(requestSucceeds);
    expect({ broken: broken.isRequested(), other: other.isRequested() }).toEqual({ broken: false, other: true });
    jest.advanceTimersByTime(AFTER_INTERVAL_MS);
  }
});

it('is retried in a second outage that only pictures notice, if it has loaded in between', async () => {
  const [picture] = await show('https://a.ci/b.jpg');
  for (const attempt of [1, 2]) {
    await picture.fail();
    await act(requestSucceeds);
    expect({ attempt, isRequested: picture.isRequested() }).toEqual({ attempt, isRequested: true });
    await picture.load();
    jest.advanceTimersByTime(AFTER_RETRIES_MS);
  }
});

it.each([
  { phone: 'Android', error: 'HttpException(Not Found, status code: 404)' },
  { phone: 'an iPhone', error: 'Download marked as failed because of invalid response status code 404' },
])('is not retried if the server has no such file, on $phone', async ({ error }) => {
  const [picture] = await show('https://a.ci/missing.jpg');
  await picture.fail(error);
  await act(outage);
  expect(picture.isRequested()).toBe(false);
});
