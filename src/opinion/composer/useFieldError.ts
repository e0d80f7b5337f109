import { type RefObject, useEffect } from 'react';
import type { TextInput } from 'react-native';
import { useText } from '@/i18n/i18n';
import type { FieldError } from './draft';
import { useDraft } from './draftStore';

/** What is wrong with a field. The field takes the focus then, which brings it into view. */
export function useFieldError(field: FieldError['field'], input: RefObject<TextInput | null>): string | undefined {
  const text = useText();
  const error = useDraft(({ error }) => (error?.field === field ? error : null));
  useEffect(() => {
    if (error) input.current?.focus();
  }, [error, input]);
  return error ? text(error.message) : undefined;
}
