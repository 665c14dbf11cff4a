import { catchError, map, type Observable } from 'rxjs';
import { readMarketMenu } from '@/market/tags/marketMenu';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts, sendQuery } from '@/network/request/requests';
import { readMarketRecords } from './MarketRecord';

const getMarkets = (path: string) =>
  Network.get({ url: `${hosts().publicApiHost}${path}` }).pipe(map(readMarketRecords));

export const getSpotMarkets = () => getMarkets('/spot_markets/');
export const getFutureMarkets = () => getMarkets('/future_markets/');
export const getMemeMarkets = () => getMarkets('/meme/spot_markets/');

const unauthenticated = { authType: AuthType.None };

/** Pairs available in the edition for the United States. */
export const regionalSymbols = (): Observable<unknown> => {
  const url = `${hosts().publicApiHost}/spot_markets_us/`;
  // The first request needs an access token, which guests don't have.
  return sendQuery(url).pipe(catchError(() => sendQuery(url, {}, unauthenticated)));
};

/** Loads the menu of the market pages, and the rules for tags of pairs. */
export const getMarketCustomizedQuotation = (authType: AuthType) =>
  Network.get({ url: `${hosts().menuApiHost}/market_customized`, authType }).pipe(map(readMarketMenu));
