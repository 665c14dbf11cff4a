import { type Data, recordsOf } from '@/network/answer/fields';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';

/** Bots to begin with, those of experts, what most people look at, and what the user has subscribed to. */
export type CopyFeedSort = 'beginner' | 'kol' | 'hot' | 'subscribed';

// The first page of each feed as it came last, for who starts without a line. It stays until a newer one is there.

const keyOf = (sort: CopyFeedSort) =>
  sort === 'hot'
    ? LocalStorageKey.KEY_HOME_FEED_HOT_DATA
    : `${LocalStorageKey.KEY_HOME_FEED_HOT_DATA}/${sort}`;

/** What a user likes and copies is none of the next one's business. */
const ofUser: ReadonlySet<string> = new Set(['is_like', 'is_copy_trade']);
const ofNobody = (name: string, value: unknown) => (ofUser.has(name) ? undefined : value);

export const saveFeedsFirstPageData = (sort: CopyFeedSort, list: readonly Data[]) => {
  // The feed of subscriptions belongs to one user: it is not kept for the next.
  if (list.length && sort !== 'subscribed')
    StorageUtils.setString(keyOf(sort), JSON.stringify(list, ofNobody));
};

export const getCopyFeedsFromCache = (sort: CopyFeedSort): Data[] =>
  recordsOf(StorageUtils.getObject<unknown>(keyOf(sort)));
