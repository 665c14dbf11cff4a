import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { maintenancePoller } from './maintenancePoller';

export interface BotOnSymbol {
  symbol: Pick<ExchangeSymbol, 'symbol'> | undefined;
  botType?: ExchangeOrderType;
  /** Direction of a grid. Currently makes no difference. */
  trend?: 'long' | 'short' | 'no_trend';
}

/** Whether a new bot can wait until the pair's closed market opens. Only futures grids can. */
export const enableCloseMarketPreset = ({ symbol, botType }: BotOnSymbol): boolean =>
  botType === ExchangeOrderType.gridV4Futures &&
  symbol !== undefined &&
  maintenancePoller().closeMarketSymbol.has(symbol.symbol);
