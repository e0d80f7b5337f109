export const SECOND = 1000;
export const MINUTE = 60 * SECOND;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

interface Task {
  dueAt: number;
  run: () => void;
  timer: NodeJS.Timeout;
}

/** The time of the server. Tests can advance it, which runs all tasks that are due by then, in order. */
export class Clock {
  private offset = 0;
  private tasks = new Set<Task>();

  ms(): number {
    return Date.now() + this.offset;
  }

  /** ISO 8601 in UTC. */
  now(): string {
    return this.in(0);
  }

  in(ms: number): string {
    return new Date(this.ms() + ms).toISOString();
  }

  ago(ms: number): string {
    return this.in(-ms);
  }

  /** Whether less than `ms` have passed since `date`. */
  within(date: string | null, ms: number): boolean {
    return date !== null && this.ms() - Date.parse(date) < ms;
  }

  isPast(date: string): boolean {
    return Date.parse(date) <= this.ms();
  }

  /** Runs a task after `ms` of this clock's time, unless the state is reset before. */
  after(ms: number, run: () => void): void {
    const task: Task = { dueAt: this.ms() + ms, run, timer: setTimeout(() => this.runTask(task), ms).unref() };
    this.tasks.add(task);
  }

  advance(ms: number): void {
    this.offset += ms;
    const due = [...this.tasks].filter((task) => task.dueAt <= this.ms()).sort((a, b) => a.dueAt - b.dueAt);
    for (const task of due) this.runTask(task);
    // The timers of the other tasks still wait for the old time.
    for (const task of this.tasks) {
      clearTimeout(task.timer);
      task.timer = setTimeout(() => this.runTask(task), task.dueAt - this.ms()).unref();
    }
  }

  stop(): void {
    for (const task of this.tasks) clearTimeout(task.timer);
    this.tasks.clear();
  }

  private runTask(task: Task): void {
    clearTimeout(task.timer);
    if (!this.tasks.delete(task)) return;
    try {
      task.run();
    } catch (error) {
      console.error(error); // no caller catches the error of a task, and it must not end the server
    }
  }
}
