/*
 * Checks the order of ids that `waitingFirst` returns for filled, empty and unloaded feeds.
 */
import { expect, test } from 'vitest';
import type { Paged } from '@/component/list/usePagedList';
import { type FeedEntry, toEntry } from './actions';
import { waitingFirst } from './waitingFirst';

const entry = (id: number) => toEntry({ feed_id: id, create_time: id * 1e12 });
const feed = (ids: readonly number[] | undefined) =>
  ({ listData: ids?.map(entry), hasMore: true }) as Paged<FeedEntry>;

// Columns: title, ids read, ids waiting, expected ids as text. For [3, 2, 1] and [4, 1], entry 1
// stays second and its copy in the feed is dropped.
test.each([
  ['what is not in the feed yet stands above it', [3, 2], [4, 3], ['4', '3', '2']],
  ['so does what is older than all that was read of it', [3, 2], [4, 1], ['4', '1', '3', '2']],
  ['and it stays there once the feed has it', [3, 2, 1], [4, 1], ['4', '1', '3', '2']],
  ['they are there without a feed', [], [4], ['4']],
  ['and wait with it', undefined, [4], undefined],
])('%s', (_, read, waiting, shown) => {
  expect(waitingFirst(feed(read), waiting.map(entry)).listData?.map(({ id }) => id)).toEqual(shown);
});
