/** For each action, a function that returns the changed fields of a slice. */
export type Changes<State> = Record<string, (state: State, payload: never) => Partial<State>>;

/** A part of a store: its initial state, and a reducer for each action. */
export type Slice<State extends object, On extends Changes<State>> = { initial: State; on: On };

/** `slice({ rows: [] as Row[] })({ ADD_ROW: ({ rows }, row: Row) => ({ rows: [...rows, row] }) })` */
export const slice =
  <State extends object>(initial: State) =>
  <On extends Changes<State>>(on: On): Slice<State, On> => ({ initial, on });

type Named<On, Word extends string> = {
  [Type in keyof On as Type extends `${infer Head}*${infer Tail}` ? `${Head}${Word}${Tail}` : Type]: On[Type];
};

/** Replaces the `*` in the names of actions: with the word CLIPS, `ADD_*` becomes ADD_CLIPS. */
export const named = <On extends object, Word extends string>(on: On, word: Word) =>
  Object.fromEntries(Object.entries(on).map(([type, change]) => [type.replace('*', word), change])) as Named<On, Word>;

export type ActionOf<On> = {
  [Type in keyof On & string]: On[Type] extends (...given: infer Given) => unknown
    ? Given extends [unknown, infer Payload]
      ? { type: Type; payload: Payload }
      : { type: Type }
    : never;
}[keyof On & string];

/**
 * Returns the same object if the action changes nothing. Then nothing re-renders, and nothing is written to the
 * storage.
 */
export function applyAction<State extends object>(
  on: Changes<State>,
  state: State,
  action: { type: string; payload?: unknown },
): State {
  const fields = on[action.type]?.(state, action.payload as never);
  const names = Object.keys(fields ?? {}) as (keyof State)[];
  return names.some((name) => !Object.is(state[name], fields?.[name])) ? { ...state, ...fields } : state;
}
