/** The reducers of a slice by the name of their action. Each returns only the changed fields. */
export type ReducersOf<State> = Record<string, (state: State, payload: never) => Partial<State>>;

/** A part of a store: its initial state and its reducers. */
export type Slice<State extends object, Reducers extends ReducersOf<State>> = { initial: State; reducers: Reducers };

/**
 * Two calls, so that TypeScript knows the type of the state in the reducers:
 *
 *     slice({ rows: [] as Row[] })({ ADD_ROW: ({ rows }, row: Row) => ({ rows: [...rows, row] }) })
 */
export const slice =
  <State extends object>(initial: State) =>
  <Reducers extends ReducersOf<State>>(reducers: Reducers): Slice<State, Reducers> => ({ initial, reducers });

type Named<Reducers, Word extends string> = {
  [
    Type in keyof Reducers as Type extends `${infer Head}*${infer Tail}` ? `${Head}${Word}${Tail}` : Type
  ]: Reducers[Type];
};

/** Replaces the `*` in the names of actions: with the word CLIPS, `ADD_*` becomes ADD_CLIPS. */
export const named = <Reducers extends object, Word extends string>(reducers: Reducers, word: Word) =>
  Object.fromEntries(Object.entries(reducers).map(([type, change]) => [type.replace('*', word), change])) as Named<
    Reducers,
    Word
  >;

export type ActionOf<Reducers> = {
  [Type in keyof Reducers & string]: Reducers[Type] extends (...given: infer Given) => unknown
    ? Given extends [unknown, infer Payload]
      ? { type: Type; payload: Payload }
      : { type: Type }
    : never;
}[keyof Reducers & string];

/**
 * Returns the same object if the action changes nothing. Then nothing re-renders, and nothing is written to the
 * storage.
 */
export function applyAction<State extends object>(
  reducers: ReducersOf<State>,
  state: State,
  action: { type: string; payload?: unknown },
): State {
  const fields = reducers[action.type]?.(state, action.payload as never);
  const names = Object.keys(fields ?? {}) as (keyof State)[];
  return names.some((name) => !Object.is(state[name], fields?.[name])) ? { ...state, ...fields } : state;
}
