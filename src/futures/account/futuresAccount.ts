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
import { askFutures } from '@/futures/requests';
import { EWhiteListState } from '@/futures/terms/funds';
import { type Data, dataOf, toEnumValue } from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { hosts, sendQuery } from '@/network/request/requests';
import {
  type CustomAsset,
  type FuturesBalance,
  type FuturesPosition,
  toCustomAsset,
  withPushed,
} from './customAsset';
import { withSizes } from './heldByOrders';

/** What takes one change of the account itself at a time. */
export const accountLockKey = 'futures/account';

const refreshes = new Subject<void>();
/** Margin rates and funding move without a word of the stream. */
const period = 10_000;

/** Positions are told as they change where the exchange has opened that to the user; all others ask now and then. */
const pushRight: ServerQuery<EWhiteListState | 'unknown'> = {
  key: ['futuresPushes'],
  ask: () =>
    sendQuery(`${hosts().balanceApiHost}/application/`, { module_tag: 'futures_trade_ws_position' }).pipe(
      map((reply) => toEnumValue(EWhiteListState, dataOf(reply).status)),
    ),
  freshFor: hour,
};
const toldPushes = defer(() => queries.fetch(pushRight)).pipe(
  switchMap((status) =>
    status === EWhiteListState.REJECTED ? EMPTY : accountWebSocket.getFuturesBalanceObservable(),
  ),
  catchError(() => EMPTY),
  share(),
);

/** What becomes of the account that is known: nothing before its positions were told, or it would look as if none were held. */
type News = (known?: CustomAsset) => CustomAsset | undefined;
const told =
  (push: Data): News =>
  (known) =>
    known && withPushed(push, known);
const isList = (value: unknown) => value === null || Array.isArray(value);
/** Who holds nothing may be told so by a list that is empty, null or left out. An answer that tells nothing is no account. */
const isAccount = ({ positions, balances, position_mode }: Data) =>
  positions === undefined ? isList(balances) || position_mode !== undefined : isList(positions);
const answered =
  (reply: unknown): News =>
  (known) =>
    isAccount(dataOf(reply)) ? toCustomAsset(reply, known) : known;

/** The account as the server has it. What is pushed while that answer is on its way is newer, and leads to the next one. */
const readAccount = (): Observable<News> =>
  defer(() => {
    const heard: News[] = [];
    const listening = toldPushes.subscribe((push) => heard.push(told(push)));
    return concat(
      askFutures('/account').pipe(
        concatMap(withSizes),
        concatMap((reply) => [answered(reply), ...heard]),
        catchError(() => EMPTY),
        finalize(() => listening.unsubscribe()),
      ),
      defer(() => (heard.length ? readAccount() : EMPTY)),
    );
  });

/** Read at once, after each gap in the stream, each push and each change, and now and then. */
const answers: Observable<News> = merge(refreshes, missedUpdates$).pipe(
  startWith(undefined),
  switchMap(() => merge(timer(0, period), toldPushes).pipe(exhaustMap(readAccount))),
);

/** The futures account of the signed-in user, one for all readers. Nothing until it is known, and for a guest. */
export const customAssets = createUserValue<CustomAsset>((last) =>
  merge(toldPushes.pipe(map(told)), answers).pipe(
    scan((known: CustomAsset | undefined, news) => news(known), last),
    filter((asset) => asset !== undefined),
  ),
);

export const getCustomAssetsObservable = (): Observable<CustomAsset> => customAssets.values$;

/** Asks for the account at once: after a change that no stream tells. */
export const refreshAccountDetail = () => refreshes.next();

export const useCustomAssets = (active = true): CustomAsset | undefined => useUserValue(customAssets, active);

/** One position; its readers hear of no other. */
export const usePosition = (id: string, active = true): FuturesPosition | undefined =>
  usePartOfUserValue(customAssets, (asset) => asset?.positionIdMap[id], active);

export const useFuturesBalance = (coin: string, active = true): FuturesBalance | undefined =>
  usePartOfUserValue(customAssets, (asset) => asset?.balanceMap[coin], active);
