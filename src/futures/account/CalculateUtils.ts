import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';
import type {
  CustomOrderSide,
  CustomOrderType,
  FuturePositionSide,
  InvestSymbolSide,
  OrderPositionMode,
  ReceivedSides,
} from '@/order/terms';
import type { TriggerCallBackType } from '@/order/triggerTerms';
import { type FuturesPosition, isVirtualSymbol } from './customAsset';
import { getEstNotional } from './getEstNotional';
import { getDisplayCurrency, isVirtualSymbolInHiddenDemoMode } from './hiddenDemoMode';
import { calcReverseMaxCanBuy, getPositionReleaseAvailable, getPriceDiff } from './reversalSize';

/** Effect of an order on the open position. */
export const PositionSideChanged = stringEnum('KEEP_ORIGIN', 'PARTIAL_CLOSING', 'FULL_CLOSING', 'REVERSE');
export type PositionSideChanged = keyof typeof PositionSideChanged;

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
 * Returns what an order does to the open position. `quantity` is negative for sell orders. "KEEP_ORIGIN" also means that the order
 * opens or increases a position. Unlike orders, positions are "LONG" or "SHORT" in one-way mode, too.
 */
const getPositionChanged = (
  quantity: Numeric,
  reduceOnly: boolean,
  position?: Pick<FuturesPosition, 'positionQuantity' | 'position_side'>,
): PositionSideChanged => {
  if (!position) return 'KEEP_ORIGIN';
  const newSize = new SafeDecimal(position.positionQuantity).plus(quantity);
  if (newSize.isZero()) return 'FULL_CLOSING';
  // A reduce-only order can close the position, but not reverse it.
  if ((newSize.greaterThan(0) ? 'LONG' : 'SHORT') !== position.position_side)
    return reduceOnly ? 'FULL_CLOSING' : 'REVERSE';
  return newSize.abs().greaterThan(new SafeDecimal(position.positionQuantity).abs())
    ? 'KEEP_ORIGIN'
    : 'PARTIAL_CLOSING';
};

interface TrailingStop {
  position_side: ReceivedSides['position_side'];
  /** Whether the stop starts at an activation price. */
  toggleActivation?: boolean;
  activationPrice?: Numeric;
  callbackType: TriggerCallBackType;
  /** In percent for `CALLBACK_RATE`, otherwise a price difference. */
  callbackValue?: Numeric;
  /** The existing order when editing. */
  order?: { trigger_id?: string; trailing_peak?: Numeric };
  latestPrice?: Numeric;
}

/** Price at which a trailing stop would close the position if the price turned now. Undefined if a value is missing or 0. */
const getTrackClosePrice = ({
  position_side,
  toggleActivation,
  activationPrice,
  callbackType,
  callbackValue,
  order,
  latestPrice,
}: TrailingStop): SafeDecimal | undefined => {
  // An existing stop follows its best price so far, a new one starts at the latest price.
  const current = order?.trigger_id ? order.trailing_peak : latestPrice;
  const startPrice = new SafeDecimal((toggleActivation ? activationPrice : current) ?? 0);
  const callback = new SafeDecimal(callbackValue ?? 0).times(position_side === 'LONG' ? 1 : -1);
  if (startPrice.isZero() || callback.isZero()) return undefined;
  return startPrice.minus(callbackType === 'CALLBACK_RATE' ? startPrice.times(callback).div(100) : callback);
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
