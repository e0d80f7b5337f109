import type { Story } from '@/core/records/stories';
import type { Unsubscribe } from '@/platform/unsubscribe';
import { type StoryTiming, timingOf, IMAGE_TIMING } from './storyTiming';

/** Why the stories stand still. Each reason has one owner, and all must have gone before they go on. */
export type PauseReason = 'left' | 'covered' | 'background' | 'recording' | 'held' | 'dragged' | 'replying' | 'muting';

export type ClockState = {
  /** The story in view. */
  index: number;
  /** Nothing keeps its video or sound from playing. */
  isPlaying: boolean;
  /** Its time runs: it also has loaded. */
  isRunning: boolean;
  /** How much of it has run when this state began. */
  elapsedMs: number;
  pace: StoryTiming;
};

/**
 * The time of one person's stories. It says which one is in view and whether it plays; pictures, videos and sounds only
 * tell when they have loaded. It rests until `start`.
 */
export class StoryClock {
  private readonly rests = new Set<PauseReason>(['left']);
  private readonly loading: Set<number>;
  private readonly lengths = new Map<number, number>();
  private readonly broken = new Set<number>();
  private readonly listeners = new Set<() => void>();
  private onPast: (by: 1 | -1) => void = () => {};
  private timer: ReturnType<typeof setTimeout> | undefined;
  private runsSince = 0;
  private now: ClockState;

  constructor(private readonly stories: readonly Story[]) {
    this.loading = new Set(stories.filter(({ attach_url }) => attach_url).map(({ story_id }) => story_id));
    this.now = { index: 0, isPlaying: false, isRunning: false, elapsedMs: 0, pace: this.paceAt(0) };
  }

  readonly state = (): ClockState => this.now;

  readonly onChange = (listener: () => void): Unsubscribe => {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  };

  /** `onPast` is told, once, that the first story was passed backwards or the last one forwards. */
  start(onPast: (by: 1 | -1) => void): Unsubscribe {
    this.onPast = onPast;
    this.setPaused('left', false);
    return () => this.setPaused('left', true);
  }

  setPaused(why: PauseReason, isResting: boolean): void {
    if (isResting) this.rests.add(why);
    else this.rests.delete(why);
    this.update();
  }

  /** Holds up that story alone. */
  setLoading({ story_id }: Story, isLoading: boolean): void {
    if (isLoading) this.loading.add(story_id);
    else this.loading.delete(story_id);
    this.update();
  }

  setLength(story: Story, lengthMs: number): void {
    if (!(lengthMs > 0) || this.lengths.get(story.story_id) === lengthMs) return;
    this.lengths.set(story.story_id, lengthMs);
    if (this.isInView(story)) this.update({ pace: this.paceAt(this.now.index) });
  }

  /** Its video or sound can't be played: it stays for as long as a picture. */
  giveUp(story: Story): void {
    this.broken.add(story.story_id);
    if (this.isInView(story)) this.update({ elapsedMs: 0, pace: this.paceAt(this.now.index) });
    this.setLoading(story, false);
  }

  /** A video or a sound has come to its end, perhaps before its time. */
  setPlayed(story: Story): void {
    if (this.now.isRunning && this.isInView(story)) this.move(1);
  }

  move(by: 1 | -1): void {
    // On its way out already; or the tap is the end of a swipe.
    if (this.rests.has('left') || this.rests.has('dragged')) return;
    const next = this.now.index + by;
    if (next in this.stories) return this.turnTo(next);
    this.setPaused('left', true);
    this.onPast(by);
  }

  /** From its beginning. */
  turnTo(index: number): void {
    if (index !== this.now.index) this.update({ index, elapsedMs: 0, pace: this.paceAt(index) });
  }

  private paceAt(index: number) {
    const story = this.stories[index]!;
    return this.broken.has(story.story_id) ? IMAGE_TIMING : timingOf(story, this.lengths.get(story.story_id));
  }

  private isInView({ story_id }: Story) {
    return this.stories[this.now.index]!.story_id === story_id;
  }

  private update(change: Partial<ClockState> = {}) {
    const before = this.now;
    const story = this.stories[change.index ?? before.index]!;
    const isPlaying = this.rests.size === 0;
    const isRunning = isPlaying && !this.loading.has(story.story_id);
    const isNew = Object.keys(change).length > 0;
    if (!isNew && isPlaying === before.isPlaying && isRunning === before.isRunning) return;

    const ranMs = before.isRunning ? Date.now() - this.runsSince : 0;
    this.now = { ...before, elapsedMs: before.elapsedMs + ranMs, ...change, isPlaying, isRunning };
    this.runsSince = Date.now();
    clearTimeout(this.timer);
    if (isRunning) {
      // A picture or a text gets its whole time again after each pause: it has to be read anew.
      const leftMs = this.now.pace.lastsMs - (this.now.pace === IMAGE_TIMING ? 0 : this.now.elapsedMs);
      if (leftMs < Infinity) this.timer = setTimeout(() => this.move(1), leftMs);
    }
    this.listeners.forEach((listener) => listener());
  }
}
