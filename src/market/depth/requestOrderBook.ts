import { defer, type Observable, take } from 'rxjs';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import type { PairOrderBook } from './OrderBook';

interface Request {
  base: string;
  quote: string;
  /** Maximum number of levels per side. */
  limit: number;
}

/** Loads the current order book once. It has no timeout of its own. */
export const requestOrderBook = ({ base, quote, limit }: Request): Observable<PairOrderBook> =>
  defer(() =>
    getGlobalQuotationSocketMgr()
      .getOrderBookV2WebSocket()
      .getOrderBookObservable({ market: getDefaultExchange(), base, quote, limit }),
  ).pipe(take(1));
