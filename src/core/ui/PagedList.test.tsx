import { type InfiniteData, useInfiniteQuery } from '@tanstack/react-query';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { openScreen } from '../../../tests/openScreen';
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

type Left = { initialData?: InfiniteData<PageResult<Row>, number>; initialDataUpdatedAt?: number };

function List(ofLastRun: Left) {
  const query = useInfiniteQuery({
    ...ofLastRun,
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

it('loads page by page, shows a repeated row once, and asks again only when told to after a failure', async () => {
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

it('asks for the next page half a screen before the end, and once more after a reload that has changed nothing', async () => {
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
  await scrollTo(2090);
  expect(load).toHaveBeenCalledTimes(1);

  let answer: (page: PageResult<Row>) => void = () => {};
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await act(async () => {
    void queryClient.refetchQueries();
    await new Promise((resolve) => setTimeout(resolve)); // the list is told in the next turn
  });
  await scrollTo(2110);
  expect(load.mock.calls).toEqual([[1], [1]]);

  load.mockResolvedValueOnce({ data: [{ id: 2, word: 'two' }], nextPage: null, prevPage: 1 });
  await act(async () => answer(first));
  await screen.findByText('2 two');
});

it('leaves the way to ask again where it is while something else loads the list', async () => {
  load.mockRejectedValueOnce(refused);
  load.mockReturnValueOnce(new Promise(() => {}));
  await open();
  await screen.findByRole('button', { name: 'Réessayer' });
  await act(async () => {
    void queryClient.refetchQueries();
    await new Promise((resolve) => setTimeout(resolve)); // the list is told in the next turn
  });
  expect(load).toHaveBeenCalledTimes(2);
  screen.getByRole('button', { name: 'Réessayer' });
});

it('says that what the last run has left can’t be gone on with, and begins it anew when told to', async () => {
  const left = { data: [{ id: 1, word: 'left' }], nextPage: 2, prevPage: null };
  const initialData = { pages: [left], pageParams: [1] };
  load.mockRejectedValueOnce(refused);
  load.mockResolvedValueOnce({ data: [{ id: 2, word: 'later' }], nextPage: null, prevPage: null });
  await render(<List initialData={initialData} initialDataUpdatedAt={0} />, { wrapper: openScreen() });
  await retry();
  await screen.findByText('2 later');
  expect(load.mock.calls).toEqual([[1], [1]]);
});

it('says that there is nothing only when the back end has said so', async () => {
  let answer: (page: PageResult<Row>) => void = () => {};
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await open();
  expect(screen.queryByText('None')).toBeNull();
  answer({ data: [], nextPage: null, prevPage: null });
  await screen.findByText('None');
});

it('leaves out a row that can’t be drawn until it is mended, and goes on past a page without rows', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {}); // React tells what it has caught
  const pages = (word: unknown) => {
    load.mockResolvedValueOnce({ data: [], nextPage: 2, prevPage: null });
    load.mockResolvedValueOnce({ data: [{ id: 1, word } as Row, { id: 2, word: 'whole' }], nextPage: 2, prevPage: 1 });
  };
  pages(null);
  await open();
  await screen.findByText('2 whole');
  expect(rows()).toEqual(['2 whole']);
  pages('mended');
  await act(() => queryClient.refetchQueries());
  await screen.findByText('1 mended');
});
