import { opinionKeys } from './keys';
import { opinionQuery } from './opinionQuery';
import { changeOpinion } from './optimistic';
import { patchOpinion } from './patchers';
import { queryClient } from './queryClient';
import { optimisticRecord } from './optimisticRecords';
import type { OpinionRecord } from '../records/opinions';

const list = opinionKeys.list('Home');
const queryKey = opinionKeys.detail(7);
const told = (fields: Partial<OpinionRecord>) =>
  ({ sond_id: 7, votes_count: 0, comments_count: 0, is_bookmarked: 0, ...fields }) as OpinionRecord;
const listed = () => queryClient.getQueryData<OpinionRecord[]>(list)![0]!;

function beginLoad() {
  let answer!: (opinion: OpinionRecord) => void;
  const answered = new Promise<OpinionRecord>((resolve) => (answer = resolve));
  const loaded = queryClient.fetchQuery({ ...opinionQuery(7), queryFn: () => answered });
  return async (opinion: OpinionRecord) => {
    answer(opinion);
    await loaded;
    await new Promise((resolve) => setTimeout(resolve));
  };
}

beforeEach(() => {
  queryClient.clear();
  queryClient.setQueryData(list, [told({ votes_count: 5 })]);
});

test('a list takes what is loaded, not what was cached', async () => {
  queryClient.setQueryData(queryKey, told({ votes_count: 1 }));
  const arrive = beginLoad();
  await Promise.resolve();
  expect(listed().votes_count).toBe(5);
  await arrive(told({ votes_count: 9 }));
  expect(listed().votes_count).toBe(9);
});

test('a load takes away neither a change that has overtaken it nor a guess on its way', async () => {
  const arrive = beginLoad();
  patchOpinion({ sond_id: 7, comments_count: 1 });
  void changeOpinion(listed(), {
    optimisticUpdate: (row) => ({ ...row, is_bookmarked: 1 }),
    send: () => new Promise(() => {}),
  });
  await arrive(told({ votes_count: 9 }));
  const shown = optimisticRecord(listed(), 'sond_id');
  expect(shown).toMatchObject({ votes_count: 9, comments_count: 1, is_bookmarked: 1 });
});
