import { useStore } from 'zustand';
import { createOutbox, currentOperation, type Operation } from './outbox';

/** New stories that are being sent. */
export const storyOutbox = createOutbox();

/**
 * Re-renders when the selected part of the visible operation changes: `useStoryContext((operation) => !!operation)`.
 */
export const useStoryContext = <Part>(select: (operation: Operation | undefined) => Part): Part =>
  useStore(storyOutbox.operations, (operations) => select(currentOperation(operations)));
