import type { Clock } from './Clock';

export interface Pair {
  from: number;
  to: number;
  at: string;
}

/** A relation that holds or doesn't: who is a fan of whom, who bookmarked what. Each pair keeps the time at which it began. */
export class Pairs {
  private pairs = new Map<string, Pair>();

  constructor(private readonly clock: Clock) {}

  has(from: number, to: number): boolean {
    return this.pairs.has(`${from}:${to}`);
  }

  get(from: number, to: number): Pair | undefined {
    return this.pairs.get(`${from}:${to}`);
  }

  /** Keeps the first time when the pair is there already. */
  add(from: number, to: number, at: string = this.clock.now()): void {
    if (!this.has(from, to)) this.pairs.set(`${from}:${to}`, { from, to, at });
  }

  /** Whether there was such a pair. */
  remove(from: number, to: number): boolean {
    return this.pairs.delete(`${from}:${to}`);
  }

  /** Whether the pair holds now. */
  toggle(from: number, to: number): boolean {
    if (this.remove(from, to)) return false;
    this.add(from, to);
    return true;
  }

  /** What `from` points to, oldest first. */
  from(from: number): Pair[] {
    return this.sorted((pair) => pair.from === from);
  }

  /** Who points to `to`, oldest first. */
  to(to: number): Pair[] {
    return this.sorted((pair) => pair.to === to);
  }

  private sorted(test: (pair: Pair) => boolean): Pair[] {
    return [...this.pairs.values()].filter(test).sort((a, b) => (a.at < b.at ? -1 : a.at > b.at ? 1 : 0));
  }
}
