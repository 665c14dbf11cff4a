/*
 * Gathers the helpers for orders of any kind in one object, so that callers need a single import.
 * Most entries are functions from elsewhere under another name; only the lookup of the inner
 * record is written here.
 */
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { calcGridOrderProfit } from '../profit/calcGridOrderProfit';
import { convertToExchangeOrder } from './convertToExchangeOrder';
import { displayOf } from './displayOf';
import type { ExchangeOrder } from './ExchangeOrder';
import { innerNameOf, type InnerRecords } from './innerRecords';
import { convertState, isRunningState } from './orderState';

/** The record of the order's own kind. */
const getInnerOrder = ({
  orderType,
  ...records
}: ExchangeOrder): InnerRecords[keyof InnerRecords] | undefined => {
  // A kind that lists no record, such as market_qty, gives undefined and stops at the check below.
  const name = innerNameOf(orderType);
  return name && records[name];
};

/** What can be asked of an order of any kind. */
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
