import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type {
  CustomOrderSide,
  CustomOrderType,
  FuturePositionSide,
  InvestSymbolSide,
  OrderPositionMode,
} from '@/order/terms';
import { isVirtualSymbol } from './customAsset';
import { getEstNotional } from './getEstNotional';
import { getPositionChanged } from './getPositionChanged';
import { getTrackClosePrice } from './getTrackClosePrice';
import { getDisplayCurrency, isVirtualSymbolInHiddenDemoMode } from './hiddenDemoMode';
import { calcReverseMaxCanBuy, getPositionReleaseAvailable, getPriceDiff } from './reversalSize';

const isFuturesLimit = (type: CustomOrderType | 'unknown') => type === 'LIMIT' || type === 'POST';
const isFuturesMarket = (type: CustomOrderType | 'unknown') => type === 'MARKET' || type === 'MARKET_QTY';
/** Whether this is hedge mode, with a long and a short position per pair. */
const isOpenCloseMode = (mode?: string) => mode === 'OPENCLOSE';
/** Whether an order of this side closes a position of that side. */
const isClosePosition = (side: CustomOrderSide, positionSide: FuturePositionSide): boolean =>
  positionSide === (side === 'BUY' ? 'SHORT' : 'LONG');

/** Position side of an order. Reduce-only orders name the side that they close. */
const getPositionSide = (
  mode: OrderPositionMode,
  reduceOnly: boolean,
  side: CustomOrderSide,
): FuturePositionSide => {
  if (reduceOnly) return side === 'BUY' ? 'SHORT' : 'LONG';
  if (!isOpenCloseMode(mode)) return 'BOTH';
  return side === 'BUY' ? 'LONG' : 'SHORT';
};

/** Converts an entered amount to a quantity in the base coin. `cost` is the margin, `quote` the value of the order. */
const getBaseInvest = (
  amount: Numeric,
  investSide: InvestSymbolSide,
  price: Numeric,
  leverage: Numeric = 1,
): SafeDecimal => {
  const enteredAmount = new SafeDecimal(amount);
  if (investSide === 'base') return enteredAmount;
  return (investSide === 'cost' ? enteredAmount.times(leverage) : enteredAmount).div(price);
};

interface EnteredOrder {
  /** Entered amount, in the unit of `investSide`. */
  qty: Numeric;
  /** Used without a `price`. */
  curPrice: Numeric;
  /** A limit or a trigger price. */
  price?: Numeric;
  investSide: InvestSymbolSide;
  orderSide: CustomOrderSide;
  leverage: Numeric;
}

/** Quantity in the base coin, negative for sell orders. */
const getTradeQty = ({
  qty,
  curPrice,
  price,
  investSide,
  orderSide,
  leverage,
}: EnteredOrder): SafeDecimal => {
  const orderPrice = new SafeDecimal(price ?? 0);
  const quantity = getBaseInvest(qty, investSide, orderPrice.isZero() ? curPrice : orderPrice, leverage);
  return orderSide === 'SELL' ? quantity.negated() : quantity;
};

/**
 * Calculations for orders and positions that forms, checks and lists share. The longer ones have their own files. Only functions
 * that return strings round.
 */
export const CalculateUtils = {
  isFuturesLimit,
  isFuturesMarket,
  isOpenCloseMode,
  isVirtualSymbol,
  isVirtualSymbolInHiddenDemoMode,
  isClosePosition,
  getPositionSide,
  getBaseInvest,
  getTradeQty,
  getPositionReleaseAvailable,
  getPositionChanged,
  getEstNotional,
  getPriceDiff,
  calcReverseMaxCanBuy,
  getTrackClosePrice,
  getDisplayCurrency,
};
