import { zodResolver } from '@hookform/resolvers/zod';
import type { FieldValues, Resolver } from 'react-hook-form';
import type { ZodType } from 'zod';

/** The rules, and the library behind them, are loaded when the first field has been left: a screen shows sooner so. */
export function checkedBy<Values extends FieldValues>(rules: () => ZodType<Values, Values>): Resolver<Values> {
  let resolver: Resolver<Values> | undefined;
  return (values, context, options) => {
    resolver ??= zodResolver(rules());
    return resolver(values, context, options);
  };
}
