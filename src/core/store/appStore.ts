import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

const initialState = {
  /** New notifications: the badge of the bell. */
  number_notifications: 0,
  /** Unread messages: the badge of the chat tab. */
  one_to_one_messages: 0,
};

/** The numbers on the badges of the bell and the chat tab. They aren't persisted. */
export const appStore = createStore(() => initialState);

/** `useAppStore((state) => state.number_notifications)` */
export const useAppStore = <Part>(select: (state: typeof initialState) => Part): Part => useStore(appStore, select);

export const resetAppStore = () => appStore.setState(initialState);
