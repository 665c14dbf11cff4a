import { useMemo, useState } from 'react';
import { map } from 'rxjs';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import type { FeedKind } from '@/community/posts/postRequests';
import { dataOf, idOf } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, question } from '@/network/request/ask';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants } from '@/platform/build/constants';
import { useCopyFeeds } from './feeds';
import type { CopyFeedSort } from './lastFeed';

/** Feeds of bots, and what people write. */
export type HomeSquareType = CopyFeedSort | FeedKind;

/** The tab that was in front last. */
const SquareCache = {
  getType: () => StorageUtils.getString(LocalStorageKey.KEY_HOME_FEED_TAB),
  setType: (type: string) => StorageUtils.setString(LocalStorageKey.KEY_HOME_FEED_TAB, type),
};

/** Whether an expert has brought the user here. */
const isBound: Question<boolean> = {
  key: ['community', 'bindingExpert'],
  ask: () =>
    question(`${hosts().kolFApi}/binding_kol`).pipe(
      map((answer) => idOf(dataOf(answer).binding_kol_id) !== undefined),
    ),
  freshFor: Infinity,
};
export const refreshHomeSquareTypes = () => queries.refresh(isBound.key);

const typesFor = (isOfExpert: boolean, isUser: boolean, hasSubscribed: boolean): HomeSquareType[] => {
  if (Constants.isDunra) return ['beginner'];
  return [
    'beginner',
    ...(isOfExpert ? (['kol'] as const) : []),
    'hot',
    'find',
    // Guests follow nobody.
    ...(isUser ? (['follow'] as const) : []),
    'notice',
    ...(hasSubscribed ? (['subscribed'] as const) : []),
  ];
};

/** Whether there is anything in the feed of what the user has subscribed to. */
const useShowSubscribedTab = (isUser: boolean): boolean => {
  const { listData } = useCopyFeeds('subscribed', isUser && !Constants.isDunra);
  return isUser && (listData?.length ?? 0) > 0;
};

/** Which feeds the user is offered, and which one is in front: nothing until it is known with which they begin. */
export const useGetHomeSquareTypes = () => {
  const { isInitialized, userId } = useInitializedAccountInfoUserId();
  const { data: isOfExpert = false, isPending, error } = useQuery({ ...isBound, enabled: Boolean(userId) });
  const [chosen, setChosen] = useState(SquareCache.getType);
  const isKnown = isInitialized && (!userId || !isPending || Boolean(error));
  const isUser = Boolean(userId);
  const hasSubscribed = useShowSubscribedTab(isUser);
  const types = useMemo(
    () => typesFor(isOfExpert, isUser, hasSubscribed),
    [isOfExpert, isUser, hasSubscribed],
  );
  const defaultType = types.find((type) => type === (isOfExpert ? 'kol' : 'beginner')) ?? 'beginner';
  const choose = (type: HomeSquareType) => {
    SquareCache.setType(type);
    setChosen(type);
  };
  return {
    types,
    currentType: isKnown ? (types.find((type) => type === chosen) ?? defaultType) : undefined,
    choose,
  };
};
