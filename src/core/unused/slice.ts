/** What an action makes of a slice: the fields that change. */
export type Changes<State> = Record<string, (state: State, payload: never) => Partial<State>>;

/** A part of a store: its first values, and what each of its actions changes. */
export type Slice<State extends object, On extends Changes<State>> = { initial: State; on: On };

/** `slice({ rows: [] as Row[] })({ ADD_ROW: ({ rows }, row: Row) => ({ rows: [...rows, row] }) })` */
export const slice =
  <State extends object>(initial: State) =>
  <On extends Changes<State>>(on: On): Slice<State, On> => ({ initial, on });

type Named<On, Word extends string> = {
  [Type in keyof On as Type extends `${infer Head}*${infer Tail}` ? `${Head}${Word}${Tail}` : Type]: On[Type];
};

/** The actions of a family for one of its members: with the word CLIPS, `ADD_*` is the action ADD_CLIPS. */
export const named = <On extends object, Word extends string>(on: On, word: Word) =>
  Object.fromEntries(Object.entries(on).map(([type, change]) => [type.replace('*', word), change])) as Named<On, Word>;

export type ActionOf<On> = {
  [Type in keyof On & string]: On[Type] extends (...given: infer Given) => unknown
    ? Given extends [unknown, infer Payload]
      ? { type: Type; payload: Payload }
      : { type: Type }
    : never;
}[keyof On & string];

/** An action that changes nothing gives the same object back: nothing redraws, nothing is written. */
export function applyAction<State extends object>(
  on: Changes<State>,
  state: State,
  action: { type: string; payload?: unknown },
): State {
  const fields = on[action.type]?.(state, action.payload as never);
  const names = Object.keys(fields ?? {}) as (keyof State)[];
  return names.some((name) => !Object.is(state[name], fields?.[name])) ? { ...state, ...fields } : state;
}
