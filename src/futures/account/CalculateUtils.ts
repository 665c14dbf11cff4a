import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';
import { marketImpact } from '@/order/submit/TradeValidator';
import type {
  CustomOrderSide,
  CustomOrderType,
  FutureMarginType,
  FuturePositionSide,
  InvestSymbolSide,
  OrderPositionMode,
  ReceivedSides,
} from '@/order/terms';
import type { TriggerCallBackType } from '@/order/triggerTerms';
import { type FuturesBalance, type FuturesPosition, isVirtualSymbol } from './customAsset';
import { getDisplayCurrency, isVirtualSymbolInHiddenDemoMode } from './hiddenDemoMode';

/** Effect of an order on the open position. */
export const PositionSideChanged = stringEnum('KEEP_ORIGIN', 'PARTIAL_CLOSING', 'FULL_CLOSING', 'REVERSE');
export type PositionSideChanged = keyof typeof PositionSideChanged;

/** Share of an isolated position's margin that counts as released. The rest covers fees and price changes. */
const releasedShare = '0.99';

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

/** Margin released by closing an isolated position. `balances` are those of the position, `currency` is its margin coin. */
const getPositionReleaseAvailable = ({
  balances,
  currency,
}: {
  balances?: readonly Pick<FuturesBalance, 'coin' | 'free' | 'unrealized_pnl'>[];
  currency?: string;
}): SafeDecimal => {
  const row = balances?.find(({ coin }) => coin === currency);
  if (!row) return new SafeDecimal(0);
  return SafeDecimal.max(0, new SafeDecimal(row.free).plus(row.unrealized_pnl).times(releasedShare));
};

/**
 * `quantity` is negative for sell orders. "KEEP_ORIGIN" also means that the order opens or increases a position. Unlike orders,
 * positions are "LONG" or "SHORT" in one-way mode, too.
 */
const getPositionChanged = (
  quantity: Numeric,
  reduceOnly: boolean,
  position?: Pick<FuturesPosition, 'positionQuantity' | 'position_side'>,
): PositionSideChanged => {
  if (!position) return 'KEEP_ORIGIN';
  const newSize = new SafeDecimal(position.positionQuantity).plus(quantity);
  if (newSize.isZero()) return 'FULL_CLOSING';
  if ((newSize.greaterThan(0) ? 'LONG' : 'SHORT') !== position.position_side)
    return reduceOnly ? 'FULL_CLOSING' : 'REVERSE';
  return newSize.abs().greaterThan(new SafeDecimal(position.positionQuantity).abs())
    ? 'KEEP_ORIGIN'
    : 'PARTIAL_CLOSING';
};

export interface Estimate {
  positionMode: OrderPositionMode;
  marginType: FutureMarginType;
  /**
   * In one-way mode, `positionQty` is the pair's only position. In hedge mode, it is the one that the order's side increases: the
   * short one for every sale, even if that closes the long one. `reversePositionQty` is the opposite one. Both are negative for
   * short positions, and 0 by default.
   */
  positionQty?: Numeric;
  reversePositionQty?: Numeric;
  /** A quantity if `investSide` is `base`, otherwise the order's value, also for `cost`. */
  invest: Numeric;
  investSide: InvestSymbolSide;
  orderSide: CustomOrderSide;
  reduceOnly: boolean;
  /** Decimals of the returned values, and of quantities. */
  precision?: number;
  amountPrecision?: number;
  /** Tier of the selected leverage, which limits the position's value. */
  leverageRow?: { maxNotional: Numeric };
  /** Price that values the existing position. */
  markPrice: Numeric;
  /** Price used for the order: its limit, or the mark price. */
  esMarkPrice: Numeric;
  /** The allowed quantity is calculated at the higher one of this and `esMarkPrice`. The form passes the mark price here. */
  avgMarkPrice: Numeric;
}

/**
 * Returns the position's value after an order, and the amount that its leverage tier still allows: a quantity or a value, like
 * `invest`. The amount is "NaN" if the tier's limit is unknown.
 */
const getEstNotional = (order: Estimate): [notional: string, room: string] => {
  const { positionMode, positionQty, reversePositionQty, orderSide, reduceOnly } = order;
  const { markPrice, esMarkPrice, avgMarkPrice, precision = 2, amountPrecision = 2 } = order;
  const sign = orderSide === 'BUY' ? 1 : -1;
  const isHedge = isOpenCloseMode(positionMode);
  // In one-way mode, a position in the opposite direction counts as negative: the order closes it first.
  const netSize = new SafeDecimal(positionQty ?? 0).times(sign);
  // In hedge mode, the sizes of both positions add up if they share their margin.
  const oppositeSize = order.marginType === 'CROSS' ? new SafeDecimal(reversePositionQty ?? 0).abs() : 0;
  const positionSize = isHedge ? netSize.abs().plus(oppositeSize) : netSize;
  // In one-way mode, the sign of `positionSize` already makes a closing order reduce the position.
  const invest = new SafeDecimal(order.invest).abs().times(isHedge && reduceOnly ? -1 : 1);

  const room = new SafeDecimal(orNaN(order.leverageRow?.maxNotional)).minus(positionSize.times(markPrice));
  const isPriced = Number(markPrice) !== 0 && Number(esMarkPrice) !== 0;
  const newValue =
    order.investSide === 'base'
      ? positionSize.plus(invest).times(esMarkPrice)
      : positionSize.times(esMarkPrice).plus(invest);
  const notional = NumberCommonUtils.effectiveDecimal(newValue.abs(), precision, SafeDecimal.ROUND_UP);
  if (room.lessThanOrEqualTo(0) || !isPriced) return [notional, '0'];
  if (order.investSide !== 'base') return [notional, NumberCommonUtils.effectiveDecimal(room, precision)];
  const highest = SafeDecimal.max(avgMarkPrice, esMarkPrice);
  return [notional, NumberCommonUtils.effectiveDecimal(room.div(highest), amountPrecision)];
};

/** How much worse than the mark price a market order may be filled. The order needs margin for the difference. */
const getPriceDiff = ({
  latestPrice,
  orderSide,
  markPrice,
}: {
  latestPrice: Numeric;
  orderSide: CustomOrderSide;
  markPrice: Numeric;
}): SafeDecimal => {
  const latest = new SafeDecimal(latestPrice);
  if (!latest.greaterThan(0)) return new SafeDecimal(0);
  const sign = orderSide === 'BUY' ? 1 : -1;
  const fillPrice = latest.times(new SafeDecimal(marketImpact).times(sign).plus(1));
  return SafeDecimal.max(0, fillPrice.minus(markPrice).times(sign));
};

interface Reversal {
  position: Pick<FuturesPosition, 'leverage' | 'isolated_mode'> &
    Parameters<typeof getPositionReleaseAvailable>[0];
  markPrice: Numeric;
  tradePrice: Numeric;
  availableMargin: Numeric;
  /** Size of the position that is reversed. */
  reverseQtyAbs: Numeric;
  /** Sums over all cross positions with this margin coin. */
  totalUPNL: Numeric;
  totalInitMargin: Numeric;
  /** Result of `getPriceDiff`. */
  priceDiff: Numeric;
  /** Fraction of the order value. Charged for closing and again for opening. */
  feeRate: Numeric;
}

/** Largest quantity of an order that reverses a position: it closes the position and opens the opposite one. */
const calcReverseMaxCanBuy = ({
  position,
  markPrice,
  tradePrice,
  availableMargin,
  reverseQtyAbs,
  totalUPNL,
  totalInitMargin,
  priceDiff,
  feeRate,
}: Reversal): SafeDecimal => {
  const leverage = position.leverage ?? 1;
  const quantity = new SafeDecimal(reverseQtyAbs);
  const available = new SafeDecimal(availableMargin);
  const unitMargin = new SafeDecimal(tradePrice).div(leverage);
  const unitFee = new SafeDecimal(tradePrice).times(feeRate);
  /** What the account can spend once the position is closed, which releases its margin. */
  let funds: SafeDecimal;
  if (position.isolated_mode !== 'CROSS') funds = available.plus(getPositionReleaseAvailable(position));
  else if (available.greaterThan(0)) funds = available.plus(quantity.times(unitMargin));
  else {
    // `available` is 0 or less. Closing releases the margin, and its share of the unrealized profit of all cross positions.
    const margin = quantity.times(markPrice).div(leverage);
    funds = new SafeDecimal(totalUPNL).times(margin.div(totalInitMargin)).plus(margin).plus(available);
  }
  const remainingFunds = SafeDecimal.max(0, funds.minus(quantity.times(unitFee)));
  // The quantity that these funds can open, and the one that closes the position.
  return remainingFunds.div(unitMargin.plus(unitFee).plus(priceDiff)).plus(quantity);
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

/** Calculations for orders and positions. Only functions that return strings round. */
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
