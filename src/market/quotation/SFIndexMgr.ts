import { map, type Observable } from 'rxjs';
import { getDefaultExchange } from './exchanges';
import { getGlobalQuotationSocketMgr } from './getGlobalQuotationSocketMgr';

interface CoinIndex {
  base: string;
  quote: string;
  index: number;
}

/** The index prices against which structured products are settled. */
export class SFIndexMgr {
  static readonly instance = new SFIndexMgr();

  /** Coins are named with what they are priced in: "BTC_USDT". The prices are the same for every trading key. */
  observerCoins(coins: readonly string[], _apiKey?: unknown): Observable<CoinIndex[]> {
    const pairs = coins.map((coin) => {
      const [base = '', quote = ''] = coin.split('_');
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
