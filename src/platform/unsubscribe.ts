/** Removes the listener, or stops what the call has started. */
export type Unsubscribe = () => void;
