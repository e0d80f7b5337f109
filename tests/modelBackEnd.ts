// A small fake server. The test decides when each request is handled, and when it is answered.

/** An opinion or a comment. */
export type Row = {
  name: string;
  com_id?: number;
  sond_id?: number;
  soutiens: { sout_id: number; sout_type: string }[];
  soutiens_count: number;
  is_bookmarked: boolean;
};

/**
 * `dropped`: the request never arrives. `lost`: it is handled, but not answered. `incomplete`: the answer lacks fields.
 * `withoutReactions`: it also lacks the reactions.
 */
export type Trouble = 'refused' | 'dropped' | 'lost' | 'incomplete' | 'withoutReactions';

/** Handles a request, or delivers its answer. */
type Step = (trouble?: Trouble) => void;

type Body = { name: string; type?: string; sout_id?: number; wanted?: boolean };

/** Every record in a value, at any depth. */
export function rowsIn(value: unknown): Row[] {
  if (typeof value !== 'object' || value === null) return [];
  return [...('soutiens' in value ? [value as Row] : []), ...Object.values(value).flatMap(rowsIn)];
}

export function modelBackEnd() {
  const reactions = new Map<string, Row['soutiens']>();
  const favourites = new Set<string>();
  /** Requests that a correct app never sends. */
  const faults: string[] = [];
  let lastId = 100;

  const commonFields = (name: string) => {
    const soutiens = reactions.get(name) ?? [];
    const user = { user_id: 9 };
    return { name, user, soutiens, soutiens_count: 5 + soutiens.length, is_bookmarked: favourites.has(name) };
  };
  // Comment 1 is the latest of opinion 1 and has the reply 2; opinion 2 is a re-share of opinion 1.
  const comment = (com_id: number): Row => {
    const subcomments = com_id === 1 ? [comment(2)] : [];
    return Object.assign(commonFields(`comment ${com_id}`), { com_id, com_sond: 1, subcomments });
  };
  const opinion = (sond_id: number): Row =>
    Object.assign(commonFields(`opinion ${sond_id}`), {
      sond_id,
      last_comment: sond_id === 1 ? comment(1) : null,
      shared_opinion_data: sond_id === 2 ? opinion(1) : null,
    });
  const record = (name: string) => (name.startsWith('comment') ? comment : opinion)(Number(name.at(-1)));

  function read(path: string) {
    const page = Number(path.split('page=')[1]);
    const paged = (...pages: Row[][]) => ({
      datas: { data: pages[page - 1], next_page_url: page < pages.length ? `?page=${page + 1}` : null },
    });
    if (path.startsWith('feed')) return paged([opinion(2), opinion(3)], [opinion(3), opinion(1)], [opinion(4)]);
    if (path.includes('comments')) return paged([comment(1), comment(3)], [comment(4)]);
    if (path === 'pill') return { last_opinions: 2, opinions: [opinion(3), opinion(1)] };
    return { data: opinion(Number(path.at(-1))) };
  }

  function write(path: string, { name, type, sout_id, wanted }: Body, trouble?: Trouble) {
    if (path === 'toggle') {
      if (!favourites.delete(name)) favourites.add(name);
      if (favourites.has(name) !== wanted) faults.push(`${name} was toggled the wrong way`);
      return {};
    }
    const currentId = reactions.get(name)?.[0]?.sout_id;
    const isRemoval = !type;
    if (isRemoval && currentId !== sout_id) faults.push(`${name} has no reaction ${sout_id}`);
    reactions.set(name, isRemoval ? [] : [{ sout_id: currentId ?? ++lastId, sout_type: type }]);

    // The answer to a reaction to a comment contains the comment's opinion.
    const changed = name.startsWith('comment') ? opinion(1) : record(name);
    const missing = { user: null, shared_opinion_data: null, last_comment: undefined, is_bookmarked: undefined };
    if (trouble === 'incomplete') return { opinion: { ...changed, ...missing } };
    if (trouble === 'withoutReactions') return { opinion: { ...changed, ...missing, soutiens: undefined } };
    return { opinion: changed };
  }

  /** The next step of each request. */
  const waiting: Step[] = [];

  const fetch = (address: string, { method, body }: RequestInit) =>
    new Promise((resolve, reject) => {
      const path = address.split('/api/')[1]!;
      const answer = (trouble?: Trouble) =>
        method === 'GET' ? read(path) : write(path, JSON.parse(String(body)) as Body, trouble);

      const handleRequest: Step = (trouble) => {
        if (trouble === 'dropped') return reject(new Error());
        const isRefused = trouble === 'refused';
        const text = JSON.stringify(isRefused ? {} : { success: true, ...answer(trouble) });
        const response = { status: isRefused ? 500 : 200, text: async () => text };
        const deliverAnswer: Step = () => (trouble === 'lost' ? reject(new Error()) : resolve(response));
        waiting.push(deliverAnswer);
      };
      waiting.push(handleRequest);
    });

  return {
    fetch: fetch as unknown as typeof globalThis.fetch,
    record,
    faults,
    /** Lets one of the waiting steps happen. */
    proceed(pick: <Item>(items: Item[]) => Item, trouble?: Trouble) {
      if (waiting.length === 0) return;
      const step = pick(waiting);
      waiting.splice(waiting.indexOf(step), 1);
      step(trouble);
    },
    /** Handles and answers all requests, until no more arrive. */
    async finish(settle: () => Promise<unknown>) {
      for (await settle(); waiting.length > 0; await settle()) waiting.shift()!();
    },
  };
}
