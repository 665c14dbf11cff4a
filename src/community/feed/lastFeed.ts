import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { type Data, toRecordList } from '@/network/answer/fields';
import { StorageUtils } from '@/network/store/StorageUtils';

/** Feeds of bots: for beginners, of experts, popular ones, and the user's subscriptions. */
export type CopyFeedSort = 'beginner' | 'kol' | 'hot' | 'subscribed';

// Stores the first page of each feed, so that the app also shows one when it starts offline.

// The key was made for the popular feed. Other feeds append their name.
const keyOf = (sort: CopyFeedSort) =>
  sort === 'hot'
    ? LocalStorageKey.KEY_HOME_FEED_HOT_DATA
    : `${LocalStorageKey.KEY_HOME_FEED_HOT_DATA}/${sort}`;

/** Personal fields, which must not be shown to the next user. */
const personalFields: ReadonlySet<string> = new Set(['is_like', 'is_copy_trade']);
/** Replacer for `JSON.stringify`. */
const withoutPersonalFields = (name: string, value: unknown) =>
  personalFields.has(name) ? undefined : value;

export const saveFeedsFirstPageData = (sort: CopyFeedSort, list: readonly Data[]) => {
  // Subscriptions are personal, so they are not stored.
  if (list.length && sort !== 'subscribed')
    StorageUtils.setString(keyOf(sort), JSON.stringify(list, withoutPersonalFields));
};

export const getCopyFeedsFromCache = (sort: CopyFeedSort): Data[] =>
  toRecordList(StorageUtils.getObject<unknown>(keyOf(sort)));
