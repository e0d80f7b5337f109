/** Ends what the call that answered it has begun. */
export type Remove = () => void;
