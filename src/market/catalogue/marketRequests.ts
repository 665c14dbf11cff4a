import { map } from 'rxjs';
import { readMarketMenu } from '@/market/tags/marketMenu';
import type { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { readMarketRecords } from './MarketRecord';

const getMarkets = (path: string) =>
  Network.get({ url: `${hosts().publicApiHost}${path}` }).pipe(map(readMarketRecords));

export const getSpotMarkets = () => getMarkets('/spot_markets/');
export const getFutureMarkets = () => getMarkets('/future_markets/');
export const getMemeMarkets = () => getMarkets('/meme/spot_markets/');

/** Loads the menu of the market pages, and the rules for tags of pairs. */
export const getMarketCustomizedQuotation = (authType: AuthType) =>
  Network.get({ url: `${hosts().menuApiHost}/market_customized`, authType }).pipe(map(readMarketMenu));
