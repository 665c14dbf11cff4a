import {
  catchError,
  defer,
  EMPTY,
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
} from 'rxjs';
import { streamMissed$ } from '@/account/stream/accountStream';
import { createUserValue, usePartOfUserValue, useUserValue } from '@/base/store/userValue';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { hosts, poll, question } from '@/trade_api/requests';
import { accountWebSocket, DataType } from '@/trade_api/live/accountWebSocket';
import type { Data } from '@/trade_api/orders/fields';
import { type CustomAsset, type FuturesBalance, type FuturesPosition, toCustomAsset } from './customAsset';
import { EWhiteListState } from '../terms/funds';
import { askFutures } from './requests';

const refreshes = new Subject<void>();
/** Margin rates and funding move without a word of the stream. */
const period = 10_000;

const pushes: Observable<Data> = accountWebSocket
  .getDataObservable(DataType.balance)
  .pipe(filter(({ account_type }) => account_type === 'trader'));

/** Positions are told as they change where the exchange has opened that to the user; all others ask now and then. */
const pushRight: Question<Data> = {
  key: ['futuresPushes'],
  ask: () => question(`${hosts().balanceApiHost}/application/`, { module_tag: 'futures_trade_ws_position' }),
  freshFor: 3_600_000,
};
const toldPushes = defer(() => queries.fetch(pushRight)).pipe(
  switchMap(({ status }) => (status === EWhiteListState.REJECTED ? EMPTY : pushes)),
  catchError(() => EMPTY),
  share(),
);

/** The account as the server has it. What it tells while that answer is on its way is newer. */
const askAccount = (): Observable<Data> =>
  defer(() => {
    let heard: Data = {};
    const listening = toldPushes.subscribe((push) => {
      heard = { ...heard, ...push };
    });
    return askFutures<Data>('/account').pipe(
      map((reply) => ({ ...reply, ...heard })),
      finalize(() => listening.unsubscribe()),
    );
  });

/** Asked for at once, after each gap in the stream and each change, and now and then; told by the stream meanwhile. */
const answers: Observable<Data> = merge(refreshes, streamMissed$).pipe(
  startWith(undefined),
  switchMap(() => poll(period, askAccount)),
);

/** The futures account of the signed-in user, one for all readers. Nothing until it is known, and for a guest. */
export const customAssets = createUserValue<CustomAsset>((last) =>
  merge(answers, toldPushes).pipe(
    // Before the positions were told there is no account: it would look as if nothing were held.
    scan(
      (known: CustomAsset | undefined, reply) =>
        known || Array.isArray(reply.positions) ? toCustomAsset(reply, known) : undefined,
      last,
    ),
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
