import { map, type Observable } from 'rxjs';
import { getDefaultExchange } from './exchanges';
import { getGlobalQuotationSocketMgr } from './getGlobalQuotationSocketMgr';

interface CoinIndex {
  base: string;
  quote: string;
  index: number;
}

/** Index prices at which structured products are settled. */
export class SFIndexMgr {
  static readonly instance = new SFIndexMgr();

  /** `coins`: coin and quote, such as "BTC_USDT". The emitted lists lack coins without an index. `_apiKey` isn't used. */
  observerCoins(coins: readonly string[], _apiKey?: unknown): Observable<CoinIndex[]> {
    const pairs = coins.map((coin) => {
      const [base = '', quote = ''] = coin.split('_');
      // The stream lists the indexes by perpetual.
      return { market: getDefaultExchange(), base: `${base}.PERP`, quote };
    });
    return getGlobalQuotationSocketMgr()
      .getFIndexWebSocket()
      .getFIndexObservableBatch(pairs)
      .pipe(
        map((indexes) =>
          indexes.map(({ base, quote, index_price: index }) => ({
            base: base.replace('.PERP', ''),
            quote,
            index,
          })),
        ),
      );
  }
}
