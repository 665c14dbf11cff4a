/*
 * Loads the switches for early access features and gives components a lookup by name. `readLists`
 * turns each value into a boolean before the query keeps it. A name that the server doesn't send
 * reads as undefined, so it counts as off.
 */
import { map } from 'rxjs';
import { toBoolean, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { useAccountInfoUserId } from './accountHooks';

/** Features that are available to selected users first, by name. */
type WhiteLists = Partial<Record<string, boolean>>;

const readLists = (response: unknown): WhiteLists =>
  Object.fromEntries(
    Object.entries(toRecordOrEmpty(response)).map(([name, isOpen]) => [name, toBoolean(isOpen)]),
  );

export const appWhiteLists: ServerQuery<WhiteLists> = {
  key: ['appWhiteLists'],
  queryFn: () =>
    Network.get({
      url: `${hosts().accountHost}/user/app_white_lists`,
      authType: AuthType.Access,
    }).pipe(map(readLists)),
  staleTime: 5 * minute,
};

/**
 * One shared object, so that the result keeps its identity between renders without data and
 * effects that depend on it don't run again.
 */
const emptyWhiteLists: WhiteLists = {};

/** Early access features of the signed-in user. Empty for guests and while loading. */
export const useAppWhiteListInfo = (): WhiteLists => {
  // An empty id counts as signed out, too.
  const isSignedIn = Boolean(useAccountInfoUserId());
  return useQuery({ ...appWhiteLists, enabled: isSignedIn }).data ?? emptyWhiteLists;
};
