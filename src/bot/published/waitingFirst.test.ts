import { expect, test } from 'vitest';
import type { Paged } from '@/component/list/usePagedList';
import { type FeedEntry, toEntry } from './actions';
import { waitingFirst } from './waitingFirst';

const entry = (id: number) => toEntry({ feed_id: id, create_time: id * 1e12 });
const feed = (ids: readonly number[] | undefined, hasMore: boolean) =>
  ({ listData: ids?.map(entry), hasMore }) as Paged<FeedEntry>;

test.each([
  ['what is not in the feed yet stands above it', [3, 2], [4, 3], false, ['4', '3', '2']],
  ['older ones do, too, once all of it is read', [3, 2], [1], false, ['1', '3', '2']],
  ['before that they can stand on a further page', [3, 2], [4, 1], true, ['4', '3', '2']],
  ['they are there without a feed', [], [4], false, ['4']],
  ['and wait with it', undefined, [4], false, undefined],
])('%s', (_, read, waiting, hasMore, shown) => {
  expect(waitingFirst(feed(read, hasMore), waiting.map(entry)).listData?.map(({ id }) => id)).toEqual(shown);
});
