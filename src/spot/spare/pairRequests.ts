// Spare: requests for the pairs of an exchange. No page uses them at present, but they belong to the interface of this area:
// `TradeAPIImpl` offers them.

import { map, type Observable, of } from 'rxjs';
import { regionalSymbols } from '@/market/catalogue/marketRequests';
import { checkMarketSupportV2Api, ExchangeID } from '@/market/catalogue/marketSupport';
import { toRecordList } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { ExchangeSymbolType, PRODUCT_TYPE } from '@/network/edition/edition';
import { AuthType } from '@/network/request/AuthType';
import { hosts, queryWithBody, sendQuery } from '@/network/request/requests';

/** Editions of the app for the United States, which have a list of pairs of their own. */
const unitedStates: ReadonlySet<string> = new Set([PRODUCT_TYPE.VELKOR_US, PRODUCT_TYPE.VELKOR_US_V2]);

/** Pairs of a market, as its server sends them. */
export const getExchangeSymbolsObservable = (exchange: string = ExchangeID.VIZEDIR2): Observable<unknown> => {
  if (!checkMarketSupportV2Api(exchange))
    return queryWithBody(`${hosts().TRADE_RPC_HOST}/trades/fetch_markets`, { exchange });
  return unitedStates.has(getTradeDependencyInstance().getProductType())
    ? regionalSymbols()
    : sendQuery(`${hosts().publicApiHost}/spot_markets/`, {}, { authType: AuthType.None });
};

/** A pair's record on a market, with its decimals; `undefined` if it isn't listed there. */
export const _getSymbolPrecisionData = (base: string, quote: string, exchange?: string) => {
  const pairName = `${base}/${quote}`.toUpperCase();
  return getExchangeSymbolsObservable(exchange).pipe(
    map((pairs) =>
      toRecordList(pairs).find(
        (pair) => `${String(pair.base)}/${String(pair.quote)}`.toUpperCase() === pairName,
      ),
    ),
  );
};

/**
 * Trading limits of a pair. Only some external exchanges require a request for them, and the app supports none of these at present.
 * So this returns the pair without limits.
 */
export const getRefreshTradingLimitInfoObservable = (base: string, quote: string) =>
  of({
    symbol: '',
    base,
    quote,
    baseDisplay: base,
    isLeverage: false,
    quoteDisplay: quote,
    symbolType: ExchangeSymbolType.spot,
  });
