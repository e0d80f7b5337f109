// The main entry of the library unmounts after each test, but the phone tests keep their app mounted.
import { act } from '@testing-library/react-native/pure';

/** Waits in real time. Without `ms`, until the next turn of the event loop. */
export const wait = (ms = 0) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Advances Jest's fake timers. React re-renders in that time. */
export const advanceTime = (ms = 0) => act(() => jest.advanceTimersByTimeAsync(ms));
