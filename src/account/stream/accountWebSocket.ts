import { filter, map, type Observable } from 'rxjs';
import type { Data } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { accountStream$ } from './accountStream';

/** What a message of the account's stream is about. */
export const DataType = {
  exchangeOrder: 'velkor_order',
  botOrder: 'hm_order',
  announcement: 'web_notice',
  velkor_wallet: 'velkor_wallet',
  velkor_trigger: 'velkor_trigger',
  velkor_online_notify: 'velkor_online_notify',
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

/** Whose coins a push tells: only the futures account has positions. */
const balancesOf = (account: 'bot' | 'trader'): Observable<Data> =>
  dataOf(DataType.balance).pipe(
    filter(({ account_type, positions }) => (account_type ?? (positions ? 'trader' : 'bot')) === account),
  );

/** The account's stream, as those take it who want one kind of news. All share one connection. */
export const accountWebSocket = {
  getDataObservable: dataOf,
  /** All coins of the spot account, each time one has changed. */
  getSpotBalanceObservable: (): Observable<Data> => balancesOf('bot'),
  /** The futures account, with its positions. */
  getFuturesBalanceObservable: (): Observable<Data> => balancesOf('trader'),
  /** Deposits and withdrawals on their way. */
  getDWObservable: (): Observable<Data> => dataOf(DataType.velkor_wallet),
};
