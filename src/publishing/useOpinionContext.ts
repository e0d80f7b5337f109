import { useStore } from 'zustand';
import { createOutbox, type Operation, currentOperation } from './outbox';

/** New opinions, edits and re-shares on their way to the back end. */
export const opinionOutbox = createOutbox();

/** Redraws when the selected part of the operation on show changes: `useOpinionContext((shown) => !!shown)`. */
export const useOpinionContext = <Part>(select: (shown: Operation | undefined) => Part): Part =>
  useStore(opinionOutbox.operations, (operations) => select(currentOperation(operations)));
