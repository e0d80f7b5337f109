import { useStore } from 'zustand';
import { createOutbox, type Operation, currentOperation } from './outbox';

/** New stories on their way to the back end. */
export const storyOutbox = createOutbox();

/** Redraws when the selected part of the operation on show changes: `useStoryContext((shown) => !!shown)`. */
export const useStoryContext = <Part>(select: (shown: Operation | undefined) => Part): Part =>
  useStore(storyOutbox.operations, (operations) => select(currentOperation(operations)));
