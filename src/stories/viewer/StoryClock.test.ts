import type { Story } from '@/core/records/stories';
import { StoryClock } from './StoryClock';

const story = (story_id: number, attach_type: Story['attach_type'] = null, attach_duration: number | null = null) =>
  ({ story_id, attach_type, attach_duration, attach_url: attach_type && 'https://media.example/1' }) as Story;

const wait = (ms: number) => jest.advanceTimersByTime(ms);

function begin(...stories: Story[]) {
  const clock = new StoryClock(stories);
  const onPast = jest.fn();
  const leave = clock.start(onPast);
  return { clock, onPast, leave, index: () => clock.state().index };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it('goes from one to the next, and tells once that the last is over', () => {
  const { clock, onPast, index } = begin(story(1), story(2));
  wait(4999);
  expect(index()).toBe(0);
  wait(1);
  expect(index()).toBe(1);
  wait(5000);
  clock.move(1); // a tap on a screen that is sliding out
  wait(60_000);
  expect(onPast.mock.calls).toEqual([[1]]);
});

it('rests until every reason has gone; then a picture gets its whole time, and its bar goes on', () => {
  const { clock, index } = begin(story(1), story(2));
  wait(3000);
  clock.setPaused('held', true);
  clock.setPaused('covered', true);
  clock.setPaused('held', false);
  wait(60_000);
  expect(clock.state()).toMatchObject({ index: 0, isPlaying: false, elapsedMs: 3000 });
  clock.setPaused('covered', false);
  wait(4999);
  clock.setPaused('replying', false); // says nothing new, and begins nothing anew
  expect(index()).toBe(0);
  wait(1);
  expect(clock.state()).toMatchObject({ index: 1, elapsedMs: 0 });
});

it('is held up by the story in view alone, which may play meanwhile', () => {
  const [first, second] = [story(1), story(2, 'video', 20)];
  const { clock, index } = begin(first, second, story(3));
  clock.setLoading(second, true);
  wait(5000);
  expect(clock.state()).toMatchObject({ index: 1, isPlaying: true, isRunning: false });
  wait(60_000);
  clock.setLoading(second, false);
  wait(10_000);
  clock.setLoading(second, true); // the network is slow
  wait(60_000);
  clock.setLoading(second, false);
  wait(8999);
  expect(index()).toBe(1);
  wait(1);
  expect(index()).toBe(2);
});

it.each([
  ['a video leaves out its last second', 'video', 20, 0, 19_000],
  ['one of a second is shown whole', 'video', 1, 0, 1000],
  ['one of unknown length has that of its player', 'video', null, 8000, 7000],
  ['a sound is heard out', 'audio', null, 9000, 9000],
  ['a short sound leaves time to read', 'audio', null, 800, 5000],
] as const)('%s', (_, type, seconds, playerMs, lastsMs) => {
  const film = story(1, type, seconds);
  const { clock, index } = begin(film, story(2));
  clock.setLoading(film, false);
  clock.setLength(film, playerMs);
  expect(clock.state().pace.fillsMs).toBeGreaterThan(0);
  wait(lastsMs - 1);
  expect(index()).toBe(0);
  wait(1);
  expect(index()).toBe(1);
});

it('ends a video with its player, but not one that is held or out of view', () => {
  const [first, second] = [story(1, 'video', 60), story(2, 'video')];
  const { clock, index } = begin(first, second, story(3));
  clock.setLoading(first, false);
  clock.setPaused('held', true);
  clock.setPlayed(first);
  clock.setPaused('held', false);
  clock.setPlayed(second);
  expect(index()).toBe(0);
  clock.setPlayed(first);
  expect(index()).toBe(1);
});

it('leaves a video that breaks off after the time of a picture', () => {
  const film = story(1, 'video', 60);
  const { clock, index } = begin(film, story(2));
  clock.setLoading(film, false);
  wait(7000);
  clock.giveUp(film);
  wait(4999);
  expect(index()).toBe(0);
  wait(1);
  expect(index()).toBe(1);
});

it('turns no page after it was left', () => {
  const { leave, onPast, index } = begin(story(1), story(2));
  leave();
  wait(60_000);
  expect(index()).toBe(0);
  expect(onPast).not.toHaveBeenCalled();
});
