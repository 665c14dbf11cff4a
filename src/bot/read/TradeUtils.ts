import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { convertToExchangeOrder } from './convertToExchangeOrder';
import { displayOf } from './displayOf';
import { getInnerOrder } from './innerRecords';
import { convertState, isRunningState } from './orderState';

/** Functions for orders of any type. */
export const TradeUtils = {
  convertToExchangeOrder,
  convertState,
  handleState: isRunningState,
  parseDisplay: displayOf,
  parseBaseDisplay: SymbolDataProvider.getCoinDisplay,
  getCurrencyBase: SymbolUtils.getCurrencyBase,
  getInnerOrder,
  calcGridOrderProfit,
};
