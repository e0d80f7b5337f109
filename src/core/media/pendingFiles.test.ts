import { renderHook } from '@testing-library/react-native';
import { showAlert } from '@/platform/dialogs';
import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import type { OnChosen } from '@/platform/picker';
import { session } from '../session/session';
import { attachFile, cancelSubmit, removePendingFile, submitWithFiles, useArrivingFiles } from './pendingFiles';

jest.mock('@/platform/dialogs');

const onFile = jest.fn();
const submit = jest.fn();
beforeEach(() => jest.clearAllMocks());

/** A file that a cloud hands over when the test says so. */
function choose(name: string, { form = 'Ben', replaces = false } = {}) {
  let onChosen!: OnChosen;
  let arrive!: (file: MediaFile | null) => void;
  let fail!: (failure: Error) => void;
  const picking = attachFile(
    { form, kind: 'document', replaces: () => replaces },
    (told) => {
      onChosen = told;
      return new Promise((resolve, reject) => ([arrive, fail] = [resolve, reject]));
    },
    (file) => onFile(form, file.name),
  );
  onChosen(name);
  return {
    arrive: () => (arrive(mediaFile(`file:///${name}`)), picking),
    fail: () => (fail(new Error('The cloud is offline.')), picking),
    cancel: () => (arrive(null), picking),
  };
}

async function arriving(form: string) {
  const { result, unmount } = await renderHook(() => useArrivingFiles(form));
  await unmount();
  return result.current;
}

test('each form shows its own files, and receives them in whichever order they arrive', async () => {
  const cv = choose('CV.pdf', { form: 'Ben' });
  const song = choose('song.mp3', { form: 'Chloé' });
  expect(await arriving('Ben')).toMatchObject([{ name: 'CV.pdf' }]);
  await song.arrive();
  await cv.arrive();
  expect(onFile.mock.calls).toEqual([
    ['Chloé', 'song.mp3'],
    ['Ben', 'CV.pdf'],
  ]);
  expect(await arriving('Ben')).toEqual([]);
});

test('a form is submitted once, when its last file has arrived and is prepared', async () => {
  let prepared!: () => void;
  onFile.mockReturnValueOnce(new Promise<void>((resolve) => (prepared = resolve)));
  const [first, second] = [choose('a.jpg'), choose('b.jpg')];
  submitWithFiles('Ben', submit);
  submitWithFiles('Ben', submit);
  submitWithFiles('Chloé', submit);
  expect(submit).toHaveBeenCalledTimes(1); // Chloé's form waits for nothing
  const preparing = first.arrive();
  await second.arrive();
  expect(submit).toHaveBeenCalledTimes(1);
  prepared();
  await preparing;
  expect(submit).toHaveBeenCalledTimes(2);
});

test.each([
  ['fails to arrive', 1, async () => choose('a.pdf').fail],
  [
    'is removed',
    0,
    async () => {
      const { arrive } = choose('a.pdf');
      return async () => {
        const [file] = await arriving('Ben');
        removePendingFile(file!);
        await arrive();
      };
    },
  ],
  [
    'arrives after the form was changed',
    0,
    async () => {
      const { arrive } = choose('a.pdf');
      return async () => {
        cancelSubmit('Ben');
        await arrive();
      };
    },
  ],
])('a form is not submitted by itself if its file %s', async (_, alerts, begin) => {
  const end = await begin();
  submitWithFiles('Ben', submit);
  await end();
  expect({ submitted: submit.mock.calls.length, alerts: jest.mocked(showAlert).mock.calls.length }).toEqual({
    submitted: 0,
    alerts,
  });
  submitWithFiles('Ben', submit);
  expect(submit).toHaveBeenCalledTimes(1);
});

test('a newer choice that takes the only place drops an older file, unless the newer choice is cancelled', async () => {
  const older = choose('old.pdf', { replaces: true });
  await choose('cancelled.pdf', { replaces: true }).cancel();
  expect(await arriving('Ben')).toMatchObject([{ name: 'old.pdf' }]);
  await choose('new.pdf', { replaces: true }).arrive();
  await older.arrive();
  expect(onFile.mock.calls).toEqual([['Ben', 'new.pdf']]);
});

test('a file that arrives after the session has ended reaches no form, and its failure shows no alert', async () => {
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  const [cv, film] = [choose('CV.pdf'), choose('film.mp4')];
  submitWithFiles('Ben', submit);
  session.dispatch({ type: 'SIGN_OUT' });
  await cv.arrive();
  await film.fail();
  expect([onFile, submit, showAlert].flatMap((mock) => jest.mocked(mock).mock.calls)).toEqual([]);
});
