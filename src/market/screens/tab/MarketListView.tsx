import { FavMenu } from '@/market/screens/favourites/FavMenuPopover';
import {
  DynamicTickerPageView as PairList,
  type TickerListProps,
} from '@/market/screens/list/DynamicTickerPageView';
import type { MarketList } from '@/market/screens/list/marketLists';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { PendingSymbols } from '@/market/screens/listing/pending/PendingSymbols';
import { StockActivities } from '@/market/screens/listing/usStocks/StockActivities';
import { MemePageLink } from '@/market/screens/meme/MemePageLink';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { stockLists } from './specialLists';
import { newListings } from './spotLists';
import { SwitchableTickerPage as SpotOrFuturesList } from './switchable/SwitchableTickerPage';
import type { MarketTab } from './useMarketTab';

interface Props extends Pick<TickerListProps, 'focused' | 'sorting' | 'onSortingChanged'> {
  tab: MarketTab;
  list: MarketList;
  /** Returns the stocks that match the user's filter. */
  filterStocks: (stocks: MarketList['symbols']) => MarketList['symbols'];
}

/** Actions in the context menu of a pair. */
const favMenus = [FavMenu.changeFav];

/** What is shown above the pairs of a list, if anything. */
const aboveList = (tab: MarketTab, id: string, focused: boolean) => {
  if (tab === 'spot_meme') return <MemePageLink />;
  if (stockLists.has(id)) return <StockActivities focused={focused} />;
  return id === newListings ? <PendingSymbols focused={focused} /> : undefined;
};

/** The selected list of a market. */
export const MarketListView = ({ tab, list, filterStocks, ...listProps }: Props) => {
  const { focused } = listProps;
  // These stocks are traded as spot and futures, so their list has a switch. `RWA`: real-world assets.
  if (list.id === MarketMenuNS.MarketMenuId.SpotMainStockToken)
    return (
      <>
        <StockActivities focused={focused} />
        <SpotOrFuturesList
          marketType="RWA"
          page={TickerPageName.RWA_US_STOCK_TOKEN}
          initSwitchSide="SPOT"
          focused={focused}
          favMenus={favMenus}
          choose={filterStocks}
        />
      </>
    );
  return (
    <PairList
      {...listProps}
      key={list.id}
      menuId={list.id}
      symbols={stockLists.has(list.id) ? filterStocks(list.symbols) : list.symbols}
      isFutures={tab === 'perp_main'}
      favMenus={favMenus}
      above={aboveList(tab, list.id, focused)}
    />
  );
};
