import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { marketMenu } from '@/market/tags/useTagRules';
import { queries } from '@/network/query/queries';
import { enableCloseMarketPreset } from './closedMarketPreset';
import { getDetail, type MaintenanceQuery } from './maintainDetail';
import { type ListListener, maintenancePoller } from './maintenancePoller';

type PairKey = Pick<ExchangeSymbol, 'symbol'>;

interface SheetRequest extends Pick<MaintenanceQuery, '$st' | 'isGroup' | 'isManualTrade' | 'trend'> {
  symbol: ExchangeSymbol | undefined;
}

const subscribeTo = (listeners: Set<ListListener>, listener: ListListener) => {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
};

/**
 * Pairs under maintenance, which can't be traded, and pairs whose underlying market is closed, which alone doesn't stop trading.
 * Polling starts with the first call.
 *
 * After a failed poll, `isMaintain` and `isCloseMarket` return false, so that no pair stays blocked by outdated data. The lists keep
 * their pairs: views only mark and sort pairs by them, and the marks would flicker otherwise.
 */
export const SymbolMaintainUtils = {
  isMaintain: (symbol?: PairKey): boolean => {
    const { maintainSymbol } = maintenancePoller();
    return symbol !== undefined && maintainSymbol.has(symbol.symbol);
  },
  isCloseMarket: (symbol?: PairKey): boolean => {
    const { closeMarketSymbol } = maintenancePoller();
    return symbol !== undefined && closeMarketSymbol.has(symbol.symbol);
  },
  getMaintainSymbol: () => maintenancePoller().cachedMaintainSymbolList,
  getCloseMarketSymbol: () => maintenancePoller().cachedCloseMarketList,
  subscribeMaintain: (listener: ListListener) => subscribeTo(maintenancePoller().maintainListeners, listener),
  subscribeCloseMarket: (listener: ListListener) =>
    subscribeTo(maintenancePoller().closeMarketListeners, listener),
  fetchMaintainSymbol: () => maintenancePoller().poll(),
  /** Whether a new bot can wait until the pair's closed market opens. */
  enableCloseMarketPreset,
  /** Explains why a pair under maintenance can't be traded. Empty for other pairs. */
  getDetail,

  /** If the pair is under maintenance, opens a sheet with the reason and returns true. Call it before actions on a pair. */
  showMaintainSheetIfNeed: ({ symbol, ...query }: SheetRequest): boolean => {
    if (!SymbolMaintainUtils.isMaintain(symbol)) return false;
    const text = getDetail({ symbol, ...query, tagRules: queries.read(marketMenu)?.tagRules });
    appSheet.push({
      content: lazySheet(() => import('@/market/screens/maintenance/MaintainSheet'), { text }),
    });
    return true;
  },
};
