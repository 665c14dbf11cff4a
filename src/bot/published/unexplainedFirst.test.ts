import { expect, test } from 'vitest';
import type { PagedListState } from '@/component/list/usePagedList';
import { type BotFeedEntry, toBotFeedEntry } from './actions';
import { unexplainedFirst } from './unexplainedFirst';

/** Entries with higher ids are newer. */
const entry = (id: number) => toBotFeedEntry({ feed_id: id, create_time: id * 1e12 });
const feed = (ids: readonly number[] | undefined) =>
  ({ listData: ids?.map(entry), hasMore: true }) as PagedListState<BotFeedEntry>;

// Each row has the ids in the loaded feed, those of actions that the leader can still explain, and the displayed order.
test.each([
  ['shows new actions above the feed', [3, 2], [4, 3], ['4', '3', '2']],
  ['shows older actions above the loaded feed, too', [3, 2], [4, 1], ['4', '1', '3', '2']],
  ['keeps them there after the feed has loaded them', [3, 2, 1], [4, 1], ['4', '1', '3', '2']],
  ['shows them above an empty feed', [], [4], ['4']],
  ['shows nothing until the feed is loaded', undefined, [4], undefined],
])('%s', (_, loaded, unexplained, shown) => {
  expect(unexplainedFirst(feed(loaded), unexplained.map(entry)).listData?.map(({ id }) => id)).toEqual(shown);
});
