import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { TickerPageTag } from '@/market/screens/list/tickerTags';
import { MarketType, SwitchableType } from './MarketType';

export interface ListLocation {
  marketType: MarketType;
  /** A `TickerPageName`. Not set for lists that are selected by tag. */
  page?: string;
  /** Tag of the pairs. */
  tag?: string;
  /** Selected side of a list that has spot and futures pairs. */
  switchSide?: SwitchableType;
}

interface ShownEvent {
  name: string;
  position?: string;
}

const stockListEvent = (position: string): ShownEvent => ({ name: 'xstock_list_show', position });

/** Analytics event for showing a list. Undefined for most lists. */
export const listShownEvent = ({
  marketType,
  page,
  tag,
  switchSide,
}: ListLocation): ShownEvent | undefined => {
  if (marketType === MarketType.FUTURES && page === TickerPageName.FUTURE_US_STOCK_TOKEN)
    return stockListEvent('app_market_future_1');
  if (marketType === MarketType.SPOT && tag === TickerPageTag.us_stocks_token)
    return stockListEvent('app_market_spot_1');
  if (marketType === MarketType.RWA && page === TickerPageName.RWA_US_STOCK_TOKEN)
    return stockListEvent(`app_market_rwa_stock_${switchSide === SwitchableType.SPOT ? 'spot' : 'future'}`);
  if (marketType === MarketType.SPOT && tag === TickerPageTag.meme_recommend)
    return { name: 'market_meme_recommend_list_show' };
  return undefined;
};
