import { catchError, map, type Observable, of } from 'rxjs';
import { displayOf } from '@/market/pair/displayOf';
import {
  defineRecord,
  list,
  text,
  toNumberOrZero,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

// Requests for the state of pairs and coins: whether they can be traded and transferred.

const publicRequest = { authType: AuthType.None };

export interface SymbolState {
  base: string;
  quote: string;
  baseDisplay: string;
  /** 0 if trading is possible. */
  status: number;
}

const toState = (response: unknown): SymbolState => {
  const { symbol, state } = toRecordOrEmpty(response);
  const [base = '', quote = ''] = String(symbol ?? '').split('/');
  return { base, quote, baseDisplay: displayOf(base, quote).baseDisplay, status: toNumberOrZero(state) };
};

export const querySymbolStatus = ({
  base,
  quote,
}: {
  base: string;
  quote: string;
}): Observable<SymbolState> =>
  sendQuery(`${hosts().publicApiHost}/symbol_status/`, { symbol: `${base}/${quote}` }, publicRequest).pipe(
    map(toState),
    // If the state is unknown, the pair counts as tradable.
    catchError(() => of({ base, quote, baseDisplay: displayOf(base, quote).baseDisplay, status: 0 })),
  );

/** States of all pairs. Unlike `querySymbolStatus`, it passes errors on. */
export const querySymbolsStatus = (): Observable<SymbolState[]> =>
  sendQuery(`${hosts().publicApiHost}/symbols_status/`, {}, publicRequest).pipe(
    map((states) => toRecordList(states).map(toState)),
  );

/** Both texts are "disabled" while transfers are stopped. All other values mean that transfers are possible. */
const readTransferStatus = defineRecord({
  coin: text(),
  /** Of the coin itself. */
  futureCoinStatus: text('futures_coin'),
  /** Of USDT, for futures of this coin. */
  futureUsdtStatus: text('futures_usdt'),
});

const readTransferInfo = defineRecord({
  futureCoins: list(readTransferStatus, 'futures_coins'),
  /** Despite the name, not coins, but spot pairs: those whose trading is suspended. */
  spotCoins: list(toState, 'spot_coins'),
});

/**
 * What can be transferred between the spot and futures accounts now. Handle errors: an unknown status doesn't mean that all is
 * possible.
 */
export const queryCoinTransferInfo = () =>
  sendQuery(`${hosts().publicApiHost}/spot_futures_coins/`, {}, publicRequest).pipe(map(readTransferInfo));
