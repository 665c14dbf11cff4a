import {
  catchError,
  concat,
  concatMap,
  defer,
  EMPTY,
  exhaustMap,
  filter,
  finalize,
  map,
  merge,
  type Observable,
  scan,
  share,
  startWith,
  Subject,
  switchMap,
  timer,
} from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { createUserValue, usePartOfUserValue, useUserValue } from '@/base/store/userValue';
import { queryFutures } from '@/futures/requests';
import { EWhiteListState } from '@/futures/terms/funds';
import { type Data, toEnumValue, toRecordOrEmpty } from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { hosts, sendQuery } from '@/network/request/requests';
import { addMissingSizes } from './addMissingSizes';
import { type CustomAsset, type FuturesBalance, type FuturesPosition } from './customAsset';
import { mergeAccountPush, toCustomAsset } from './parseAccount';

// The user's futures account, with its balances and positions. It is updated by responses, which contain the whole account, and by
// pushes, which contain only what has changed. Each becomes an `AccountUpdate`, a function that `customAssets` applies to the last
// known account.

/** Lock key for opening the account and changing its position mode: only one of these changes runs at a time. */
export const accountLockKey = 'futures/account';

const refreshes = new Subject<void>();
/** Milliseconds between requests. Margin rates and funding change without a push. */
const pollInterval = 10_000;

/**
 * Access to pushes of positions. Users with the state REJECTED only get the periodic responses. All others subscribe, also if the
 * state is unknown.
 */
const pushPermission: ServerQuery<EWhiteListState | 'unknown'> = {
  key: ['futuresPushes'],
  queryFn: () =>
    sendQuery(`${hosts().balanceApiHost}/application/`, { module_tag: 'futures_trade_ws_position' }).pipe(
      map((response) => toEnumValue(EWhiteListState, toRecordOrEmpty(response).status)),
    ),
  staleTime: hour,
};
const accountPushes = defer(() => queries.fetch(pushPermission)).pipe(
  switchMap((status) =>
    status === EWhiteListState.REJECTED ? EMPTY : accountWebSocket.getFuturesBalanceObservable(),
  ),
  catchError(() => EMPTY),
  share(),
);

/** Returns the updated account. Pushes before the first response leave it undefined, as they only contain changed records. */
type AccountUpdate = (known?: CustomAsset) => CustomAsset | undefined;
const updateFromPush =
  (push: Data): AccountUpdate =>
  (known) =>
    known && mergeAccountPush(push, known);
const isList = (value: unknown) => value === null || Array.isArray(value);
/** Whether a response contains an account. Empty lists may be null. */
const isAccount = ({ positions, balances, position_mode }: Data) => {
  if (positions !== undefined) return isList(positions);
  // Accounts without positions may omit the list.
  return isList(balances) || position_mode !== undefined;
};
const updateFromResponse =
  (response: unknown): AccountUpdate =>
  (known) =>
    isAccount(toRecordOrEmpty(response)) ? toCustomAsset(response, known) : known;

/**
 * Fetches the account. `customAssets` applies pushes as soon as they arrive. Those that arrive during the request can be newer than
 * the response, which would undo them, so they are applied again after it.
 */
const readAccount = (): Observable<AccountUpdate> =>
  defer(() => {
    const pushesDuringRequest: AccountUpdate[] = [];
    const subscription = accountPushes.subscribe((push) => pushesDuringRequest.push(updateFromPush(push)));
    const updates = queryFutures('/account').pipe(
      concatMap(addMissingSizes),
      concatMap((response) => [updateFromResponse(response), ...pushesDuringRequest]),
      catchError(() => EMPTY),
      finalize(() => subscription.unsubscribe()),
    );
    // Each push needs a later request, which loads the values that it omits. `responses` starts none while this one runs.
    const nextRequest = defer(() => (pushesDuringRequest.length > 0 ? readAccount() : EMPTY));
    return concat(updates, nextRequest);
  });

/**
 * Fetches the account at once, then periodically and after each push. `exhaustMap` ignores both while `readAccount` runs. The
 * user's own changes (`refreshes`) and gaps in the stream of pushes cancel the request and start this anew.
 */
const responses: Observable<AccountUpdate> = merge(refreshes, missedUpdates$).pipe(
  startWith(undefined),
  switchMap(() => merge(timer(0, pollInterval), accountPushes).pipe(exhaustMap(readAccount))),
);

/** The signed-in user's futures account. Undefined while loading and for guests. New subscribers continue with the `last` one. */
export const customAssets = createUserValue<CustomAsset>((last) =>
  merge(accountPushes.pipe(map(updateFromPush)), responses).pipe(
    scan((known: CustomAsset | undefined, applyUpdate) => applyUpdate(known), last),
    filter((asset) => asset !== undefined),
  ),
);

export const getCustomAssetsObservable = (): Observable<CustomAsset> => customAssets.values$;

/** Fetches the account now, for changes without a push. */
export const refreshAccountDetail = () => refreshes.next();

export const useCustomAssets = (active = true): CustomAsset | undefined => useUserValue(customAssets, active);

/** One position. Updates of other positions don't cause a render. */
export const usePosition = (id: string, active = true): FuturesPosition | undefined =>
  usePartOfUserValue(customAssets, (asset) => asset?.positionIdMap[id], active);

export const useFuturesBalance = (coin: string, active = true): FuturesBalance | undefined =>
  usePartOfUserValue(customAssets, (asset) => asset?.balanceMap[coin], active);
