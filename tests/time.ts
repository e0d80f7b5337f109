import { act } from '@testing-library/react-native/pure'; // the main entry would unmount the phone tests' app after each test

/** Waits in real time. Without `ms`, until the next turn of the event loop. */
export const wait = (ms = 0) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Advances Jest's fake timers. React re-renders in that time. */
export const advanceTime = (ms = 0) => act(() => jest.advanceTimersByTimeAsync(ms));
