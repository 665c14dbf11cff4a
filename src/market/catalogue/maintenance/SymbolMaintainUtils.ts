import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { enableCloseMarketPreset } from './closedMarketPreset';
import { type DetailQuestion, getDetail } from './maintainDetail';
import { type ListListener, maintainWatch } from './maintainWatch';

type Keyed = Pick<ExchangeSymbol, 'symbol'>;

interface SheetRequest extends Pick<DetailQuestion, '$st' | 'isGroup' | 'isManualTrade' | 'trend'> {
  symbol: ExchangeSymbol | undefined;
}

const subscribeTo = (listeners: Set<ListListener>, listener: ListListener) => {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
};

/** Pairs under maintenance and pairs whose underlying market is closed. Polling starts with the first call. */
export const SymbolMaintainUtils = {
  isMaintain: (symbol?: Keyed): boolean => {
    const { maintainSymbol } = maintainWatch();
    return symbol !== undefined && maintainSymbol.has(symbol.symbol);
  },
  isCloseMarket: (symbol?: Keyed): boolean => {
    const { closeMarketSymbol } = maintainWatch();
    return symbol !== undefined && closeMarketSymbol.has(symbol.symbol);
  },
  getMaintainSymbol: () => maintainWatch().cachedMaintainSymbolList,
  getCloseMarketSymbol: () => maintainWatch().cachedCloseMarketList,
  subscribeMaintain: (listener: ListListener) => subscribeTo(maintainWatch().maintainListeners, listener),
  subscribeCloseMarket: (listener: ListListener) =>
    subscribeTo(maintainWatch().closeMarketListeners, listener),
  fetchMaintainSymbol: () => maintainWatch().poll(),
  enableCloseMarketPreset,
  getDetail,

  /** If the pair is under maintenance, opens a sheet with the reason and returns true. Call it before actions on a pair. */
  showMaintainSheetIfNeed: ({ symbol, ...question }: SheetRequest): boolean => {
    if (!SymbolMaintainUtils.isMaintain(symbol)) return false;
    const text = getDetail({ symbol, ...question });
    appSheet.push({
      content: lazySheet(() => import('@/market/screens/maintenance/MaintainSheet'), { text }),
      snapPoints: ['40%'],
    });
    return true;
  },
};
