import { type InfiniteData, useInfiniteQuery } from '@tanstack/react-query';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { openScreen } from '../../../tests/openScreen';
import { wait } from '../../../tests/time';
import { ApiFailure } from '../api/ApiFailure';
import { pagingOptions } from '../api/pages';
import { queryClient } from '../cache/queryClient';
import type { PageResult } from '../records/page';
import { PagedList } from './PagedList';
import { Text } from './Text';

type Row = { id: number; word: string };

const refused = new ApiFailure('refused', 'Refused');
const load = jest.fn<Promise<PageResult<Row>>, [number]>();
const idOf = ({ id }: Row) => id;
const renderItem = ({ item }: { item: Row }) => <Text testID="row">{`${item.id} ${item.word.trim()}`}</Text>;

type Restored = { initialData?: InfiniteData<PageResult<Row>, number>; initialDataUpdatedAt?: number };

function List(restored: Restored) {
  const query = useInfiniteQuery({
    ...restored,
    queryKey: ['rows'],
    queryFn: ({ pageParam }) => load(pageParam),
    ...pagingOptions,
  });
  return <PagedList query={query} idOf={idOf} renderItem={renderItem} empty={<Text>None</Text>} testID="list" />;
}

const open = () => render(<List />, { wrapper: openScreen() });
const retry = async () => fireEvent.press(await screen.findByRole('button', { name: 'Réessayer' }));
const reachEnd = () => fireEvent(screen.getByTestId('list'), 'endReached');
const rows = () => screen.getAllByTestId('row').map(({ props }) => props.children);

afterEach(() => {
  queryClient.clear();
  load.mockReset();
});

it('loads page by page, shows a repeated row once, and loads a failed page again only by the retry button', async () => {
  load.mockRejectedValueOnce(refused);
  load.mockResolvedValueOnce({ data: [{ id: 1, word: 'old' }], nextPage: 2, prevPage: null });
  load.mockRejectedValueOnce(refused);
  load.mockResolvedValueOnce({
    data: [
      { id: 2, word: 'further' },
      { id: 1, word: 'new' },
    ],
    nextPage: null,
    prevPage: 1,
  });
  await open();
  await retry();
  await screen.findByText('1 old');
  await reachEnd();
  await screen.findByRole('button', { name: 'Réessayer' });
  await reachEnd();
  expect(load.mock.calls).toEqual([[1], [1], [2]]);
  await retry();
  await screen.findByText('2 further');
  expect(rows()).toEqual(['1 new', '2 further']);
  await reachEnd();
  expect(load).toHaveBeenCalledTimes(4);
});

it('loads the next page half a screen before the end, also after a reload that has added no rows', async () => {
  const first = { data: [{ id: 1, word: 'one' }], nextPage: 2, prevPage: null };
  load.mockResolvedValueOnce(first);
  await open();
  await screen.findByText('1 one');
  const list = screen.getByTestId('list');
  const scrollTo = (y: number) => {
    const [contentSize, layoutMeasurement] = [3000, 600].map((height) => ({ width: 300, height }));
    return fireEvent.scroll(list, { nativeEvent: { contentOffset: { x: 0, y }, contentSize, layoutMeasurement } });
  };
  await fireEvent(list, 'layout', { nativeEvent: { layout: { width: 300, height: 600 } } });
  await fireEvent(list, 'contentSizeChange', 300, 3000);
  // The list ends at the offset 2400, and half a screen is 300.
  await scrollTo(2090);
  expect(load).toHaveBeenCalledTimes(1);

  let answer: (page: PageResult<Row>) => void = () => {};
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await act(async () => {
    void queryClient.refetchQueries();
    await wait(); // the query notifies the list in the next task
  });
  await scrollTo(2110);
  expect(load.mock.calls).toEqual([[1], [1]]);

  load.mockResolvedValueOnce({ data: [{ id: 2, word: 'two' }], nextPage: null, prevPage: 1 });
  await act(async () => answer(first));
  await screen.findByText('2 two');
});

it('keeps the retry button while the list is reloaded automatically', async () => {
  load.mockRejectedValueOnce(refused);
  load.mockReturnValueOnce(new Promise(() => {}));
  await open();
  await screen.findByRole('button', { name: 'Réessayer' });
  await act(async () => {
    void queryClient.refetchQueries();
    await wait(); // the query notifies the list in the next task
  });
  expect(load).toHaveBeenCalledTimes(2);
  screen.getByRole('button', { name: 'Réessayer' });
});

it('reloads pages restored from disk at their end, with a retry button if that fails', async () => {
  const restored = { data: [{ id: 1, word: 'restored' }], nextPage: 2, prevPage: null };
  const initialData = { pages: [restored], pageParams: [1] };
  load.mockRejectedValueOnce(refused);
  load.mockResolvedValueOnce({ data: [{ id: 2, word: 'later' }], nextPage: null, prevPage: null });
  await render(<List initialData={initialData} initialDataUpdatedAt={0} />, { wrapper: openScreen() });
  await retry();
  await screen.findByText('2 later');
  expect(load.mock.calls).toEqual([[1], [1]]);
});

it('shows the empty state only after the server has returned an empty list', async () => {
  let answer: (page: PageResult<Row>) => void = () => {};
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await open();
  expect(screen.queryByText('None')).toBeNull();
  answer({ data: [], nextPage: null, prevPage: null });
  await screen.findByText('None');
});

it('leaves out a row that throws until its record changes, and loads past an empty page', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {}); // React logs the errors that it catches
  const pages = (word: unknown) => {
    load.mockResolvedValueOnce({ data: [], nextPage: 2, prevPage: null });
    load.mockResolvedValueOnce({ data: [{ id: 1, word } as Row, { id: 2, word: 'whole' }], nextPage: 2, prevPage: 1 });
  };
  pages(null);
  await open();
  await screen.findByText('2 whole');
  expect(rows()).toEqual(['2 whole']);
  pages('valid');
  await act(() => queryClient.refetchQueries());
  await screen.findByText('1 valid');
});
