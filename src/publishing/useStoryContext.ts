import { useStore } from 'zustand';
import { currentOperation, type Operation } from './operations';
import { createOutbox } from './outbox';

/** New stories that are being sent. */
export const storyOutbox = createOutbox();

/**
 * Selects from the visible operation that publishes a story, and re-renders when that part changes. It is no React
 * context: `useStoryContext((operation) => !!operation)`.
 */
export const useStoryContext = <Part>(select: (operation: Operation | undefined) => Part): Part =>
  useStore(storyOutbox.operations, (operations) => select(currentOperation(operations)));
