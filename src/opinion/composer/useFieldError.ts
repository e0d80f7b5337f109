import { type RefObject, useEffect } from 'react';
import type { TextInput } from 'react-native';
import { useText } from '@/i18n/i18n';
import type { FieldError } from './draft';
import { useDraft } from './draftStore';

/** The error message of a field. A new error focuses the field, which scrolls it into view. */
export function useFieldError(field: FieldError['field'], input: RefObject<TextInput | null>): string | undefined {
  const text = useText();
  const error = useDraft(({ error }) => (error?.field === field ? error : null));
  useEffect(() => {
    if (error) input.current?.focus();
  }, [error, input]);
  return error ? text(error.message) : undefined;
}
