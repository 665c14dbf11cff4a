import { useMemo, useState } from 'react';
import { map } from 'rxjs';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import type { PostFeedKind } from '@/community/posts/postRequests';
import { toOptionalId, toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendQuery } from '@/network/request/requests';
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants } from '@/platform/build/constants';
import { useCopyFeeds } from './feeds';
import type { CopyFeedSort } from './lastFeed';

/**
 * Tabs of the home feed. "beginner", "kol" (experts), "hot" and "subscribed" are feeds of bots. "find" (recommended), "follow"
 * and "notice" are feeds of posts. `useHomeFeed` has their titles and content.
 */
export type HomeSquareType = CopyFeedSort | PostFeedKind;

/** Storage for the last selected tab. */
const SquareCache = {
  getType: () => StorageUtils.getString(LocalStorageKey.KEY_HOME_FEED_TAB),
  setType: (type: string) => StorageUtils.setString(LocalStorageKey.KEY_HOME_FEED_TAB, type),
};

/** Whether an expert invited the user. */
const hasExpertQuery: ServerQuery<boolean> = {
  key: ['community', 'bindingExpert'],
  queryFn: () =>
    sendQuery(`${hosts().kolFApi}/binding_kol`).pipe(
      map((response) => toOptionalId(toRecordOrEmpty(response).binding_kol_id) !== undefined),
    ),
  staleTime: Infinity,
};
export const refreshHomeSquareTypes = () => queries.refresh(hasExpertQuery.key);

const typesFor = (hasExpert: boolean, isSignedIn: boolean, hasSubscribed: boolean): HomeSquareType[] => {
  // The sister edition has a single feed.
  if (Constants.isDunra) return ['beginner'];
  return [
    'beginner',
    // For users whom an expert has invited.
    ...(hasExpert ? (['kol'] as const) : []),
    'hot',
    'find',
    // Guests can't follow anybody.
    ...(isSignedIn ? (['follow'] as const) : []),
    'notice',
    ...(hasSubscribed ? (['subscribed'] as const) : []),
  ];
};

/** Whether the feed of the user's subscriptions has any entries. */
const useShowSubscribedTab = (isSignedIn: boolean): boolean => {
  const { listData } = useCopyFeeds('subscribed', isSignedIn && !Constants.isDunra);
  return isSignedIn && (listData?.length ?? 0) > 0;
};

/** The tabs of the home feed. `currentType` is undefined until the initial tab is known. */
export const useGetHomeSquareTypes = () => {
  const { isInitialized, userId } = useInitializedAccountInfoUserId();
  const {
    data: hasExpert = false,
    isPending,
    error,
  } = useQuery({ ...hasExpertQuery, enabled: Boolean(userId) });
  const [selectedType, setSelectedType] = useState(SquareCache.getType);
  // After an error, the tab for invited users is left out.
  const isExpertQueryDone = !isPending || Boolean(error);
  const isReady = isInitialized && (!userId || isExpertQueryDone);
  const isSignedIn = Boolean(userId);
  const hasSubscribed = useShowSubscribedTab(isSignedIn);
  const types = useMemo(
    () => typesFor(hasExpert, isSignedIn, hasSubscribed),
    [hasExpert, isSignedIn, hasSubscribed],
  );
  const defaultType = types.includes('kol') ? 'kol' : 'beginner';
  const selectType = (type: HomeSquareType) => {
    SquareCache.setType(type);
    setSelectedType(type);
  };
  return {
    types,
    currentType: isReady ? (types.find((type) => type === selectedType) ?? defaultType) : undefined,
    selectType,
  };
};
