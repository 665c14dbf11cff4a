import { defer, type Observable, take } from 'rxjs';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import type { PairOrderBook } from './OrderBook';

interface Request {
  base: string;
  quote: string;
  limit: number;
}

/** The pair's book as it is now, once. Callers set their own time limit. */
export const requestOrderBook = ({ base, quote, limit }: Request): Observable<PairOrderBook> =>
  defer(() =>
    getGlobalQuotationSocketMgr()
      .getOrderBookV2WebSocket()
      .getOrderBookObservable({ market: getDefaultExchange(), base, quote, limit }),
  ).pipe(take(1));
