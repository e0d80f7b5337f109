import { useStore } from 'zustand';
import { currentOperation, type Operation } from './operations';
import { createOutbox } from './outbox';

/** New opinions, edits and re-shares that are being sent. */
export const opinionOutbox = createOutbox();

/**
 * Re-renders when the selected part of the visible operation changes: `useOpinionContext((operation) => !!operation)`.
 */
export const useOpinionContext = <Part>(select: (operation: Operation | undefined) => Part): Part =>
  useStore(opinionOutbox.operations, (operations) => select(currentOperation(operations)));
