/** Ends what the call that answered it has begun. */
export type Unsubscribe = () => void;
