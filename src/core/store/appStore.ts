import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

const nothingNew = {
  /** The badge of the bell. */
  number_notifications: 0,
  /** Unread messages: the badge of the chat tab. */
  one_to_one_messages: 0,
};

/** What the badges count. In memory only. */
export const appStore = createStore(() => nothingNew);

/** `useAppStore((state) => state.number_notifications)` */
export const useAppStore = <Part>(select: (state: typeof nothingNew) => Part): Part => useStore(appStore, select);

export const resetAppStore = () => appStore.setState(nothingNew);
