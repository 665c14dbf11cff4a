import { filter, map, type Observable } from 'rxjs';
import type { Data } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { accountStream$ } from './accountStream';

/** Message types of the account stream. The app only uses some of them. */
export const DataType = {
  /** Manual spot and futures orders. */
  exchangeOrder: 'velkor_order',
  /** Bots and one-click positions. */
  botOrder: 'hm_order',
  announcement: 'web_notice',
  /** Deposits and withdrawals. */
  velkor_wallet: 'velkor_wallet',
  /** Trigger orders of futures. */
  velkor_trigger: 'velkor_trigger',
  velkor_online_notify: 'velkor_online_notify',
  /** The on-chain wallet. */
  trelm_balance: 'trelm_balance',
  trelm_transaction: 'trelm_transaction',
  ping: 'ping',
  pong: 'pong',
  leverage: 'leverage',
  balance: 'balance',
  all: 'all',
} as const;

const dataOf = (channel: string): Observable<Data> =>
  accountStream$.pipe(
    filter((message) => message.channel === channel),
    map(({ data }) => data),
    filter(isRecord),
  );

/** If the server omits the account type, updates with positions belong to the futures account. */
const accountTypeOf = ({ account_type, positions }: Data) => account_type ?? (positions ? 'trader' : 'bot');

/** Balance updates of the spot account (`bot`) or the futures account (`trader`). */
const balancesOf = (account: 'bot' | 'trader'): Observable<Data> =>
  dataOf(DataType.balance).pipe(filter((update) => accountTypeOf(update) === account));

/** Updates of one type from the account stream. All share one connection. */
export const accountWebSocket = {
  getDataObservable: dataOf,
  /** Balances of the spot account, after each change. */
  getSpotBalanceObservable: (): Observable<Data> => balancesOf('bot'),
  /** The futures account with its positions. */
  getFuturesBalanceObservable: (): Observable<Data> => balancesOf('trader'),
  /** Pending deposits and withdrawals. */
  getDWObservable: (): Observable<Data> => dataOf(DataType.velkor_wallet),
};
