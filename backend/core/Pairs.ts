import type { Clock } from './Clock';
import { oldestFirst } from './order';

export interface Pair {
  from: number;
  to: number;
  /** The creation time. */
  at: string;
}

/** A set of pairs with their creation time, such as fans and whom they follow, or users and their bookmarks. */
export class Pairs {
  private pairs = new Map<string, Pair>();

  constructor(private readonly clock: Clock) {}

  has(from: number, to: number): boolean {
    return this.pairs.has(`${from}:${to}`);
  }

  get(from: number, to: number): Pair | undefined {
    return this.pairs.get(`${from}:${to}`);
  }

  /** Adds a pair. An existing pair keeps its time. */
  add(from: number, to: number, at: string = this.clock.now()): void {
    if (!this.has(from, to)) this.pairs.set(`${from}:${to}`, { from, to, at });
  }

  /** Removes a pair. Returns whether it existed. */
  remove(from: number, to: number): boolean {
    return this.pairs.delete(`${from}:${to}`);
  }

  /** Removes all pairs that lead to `to`. */
  removeTo(to: number): void {
    for (const { from } of this.to(to)) this.remove(from, to);
  }

  /** Adds the pair, or removes an existing one. Returns whether it exists now. */
  toggle(from: number, to: number): boolean {
    if (this.remove(from, to)) return false;
    this.add(from, to);
    return true;
  }

  /** The pairs that start at `from`, oldest first. */
  from(from: number): Pair[] {
    return this.select((pair) => pair.from === from);
  }

  /** The pairs that lead to `to`, oldest first. */
  to(to: number): Pair[] {
    return this.select((pair) => pair.to === to);
  }

  private select(test: (pair: Pair) => boolean): Pair[] {
    return oldestFirst([...this.pairs.values()].filter(test), (pair) => pair.at);
  }
}
