import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { getInnerOrder } from '@/bot/read/innerRecords';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { displayOf } from '@/market/pair/displayOf';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { convertState, isRunningState } from '@/order/orderState';

/** Groups functions for orders of any type. Most callers import them from their own files. */
export const TradeUtils = {
  convertToExchangeOrder,
  convertState,
  /** Whether an order in this state is still running. */
  handleState: isRunningState,
  parseDisplay: displayOf,
  parseBaseDisplay: SymbolDataProvider.getCoinDisplay,
  getCurrencyBase: SymbolUtils.getCurrencyBase,
  getInnerOrder,
  calcGridOrderProfit,
};
