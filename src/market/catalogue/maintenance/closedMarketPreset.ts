import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { maintainWatch } from './maintainWatch';

export interface BotOnSymbol {
  symbol: Pick<ExchangeSymbol, 'symbol'> | undefined;
  botType?: ExchangeOrderType;
  /** A grid of any direction can wait for its market. */
  trend?: 'long' | 'short' | 'no_trend';
}

/** Whether a new bot waits for the pair's closed market to open. Only futures grids do. */
export const enableCloseMarketPreset = ({ symbol, botType }: BotOnSymbol): boolean =>
  botType === ExchangeOrderType.gridV4Futures &&
  symbol !== undefined &&
  maintainWatch().closeMarketSymbol.has(symbol.symbol);
