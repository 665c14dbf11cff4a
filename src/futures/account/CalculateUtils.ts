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

/** What an order does to the position that is held. */
export const PositionSideChanged = stringEnum('KEEP_ORIGIN', 'PARTIAL_CLOSING', 'FULL_CLOSING', 'REVERSE');
export type PositionSideChanged = keyof typeof PositionSideChanged;

/** Of the margin that an isolated position could give back: the rest is left for fees and a moving price. */
const redundantValue = '0.99';

const isFuturesLimit = (type: CustomOrderType | 'unknown') => type === 'LIMIT' || type === 'POST';
const isFuturesMarket = (type: CustomOrderType | 'unknown') => type === 'MARKET' || type === 'MARKET_QTY';
const isOpenCloseMode = (mode?: string) => mode === 'OPENCLOSE';
/** Whether an order closes what is held on the side that it names. */
const isClosePosition = (side: CustomOrderSide, positionSide: FuturePositionSide): boolean =>
  positionSide === (side === 'BUY' ? 'SHORT' : 'LONG');

/** The side of the position that an order is about. Whatever only reduces names the side that it closes. */
const getPositionSide = (
  mode: OrderPositionMode,
  reduceOnly: boolean,
  side: CustomOrderSide,
): FuturePositionSide => {
  if (reduceOnly) return side === 'BUY' ? 'SHORT' : 'LONG';
  if (!isOpenCloseMode(mode)) return 'BOTH';
  return side === 'BUY' ? 'LONG' : 'SHORT';
};

/** The quantity that a typed amount stands for. */
const getBaseInvest = (
  amount: Numeric,
  investSide: InvestSymbolSide,
  price: Numeric,
  leverage: Numeric = 1,
): SafeDecimal => {
  const typed = new SafeDecimal(amount);
  if (investSide === 'base') return typed;
  return (investSide === 'cost' ? typed.times(leverage) : typed).div(price);
};

interface TypedOrder {
  qty: Numeric;
  curPrice: Numeric;
  /** A limit or a trigger price. */
  price?: Numeric;
  investSide: InvestSymbolSide;
  orderSide: CustomOrderSide;
  leverage: Numeric;
}

/** The same with a sign: below 0 for a sale. */
const getTradeQty = ({ qty, curPrice, price, investSide, orderSide, leverage }: TypedOrder): SafeDecimal => {
  const given = new SafeDecimal(price ?? 0);
  const quantity = getBaseInvest(qty, investSide, given.isZero() ? curPrice : given, leverage);
  return orderSide === 'SELL' ? quantity.negated() : quantity;
};

/** Margin that comes back when an isolated position is closed. */
const getPositionReleaseAvailable = ({
  balances,
  currency,
}: {
  balances?: readonly Pick<FuturesBalance, 'coin' | 'free' | 'unrealized_pnl'>[];
  currency?: string;
}): SafeDecimal => {
  const row = balances?.find(({ coin }) => coin === currency);
  if (!row) return new SafeDecimal(0);
  return SafeDecimal.max(0, new SafeDecimal(row.free).plus(row.unrealized_pnl).times(redundantValue));
};

/** `quantity` is below 0 for a sale. */
const getPositionChanged = (
  quantity: Numeric,
  reduceOnly: boolean,
  position?: Pick<FuturesPosition, 'positionQuantity' | 'position_side'>,
): PositionSideChanged => {
  if (!position) return 'KEEP_ORIGIN';
  const after = new SafeDecimal(position.positionQuantity).plus(quantity);
  if (after.isZero()) return 'FULL_CLOSING';
  if ((after.greaterThan(0) ? 'LONG' : 'SHORT') !== position.position_side)
    return reduceOnly ? 'FULL_CLOSING' : 'REVERSE';
  return after.abs().greaterThan(new SafeDecimal(position.positionQuantity).abs())
    ? 'KEEP_ORIGIN'
    : 'PARTIAL_CLOSING';
};

export interface Estimate {
  positionMode: OrderPositionMode;
  marginType: FutureMarginType;
  /**
   * What is held on the order's side, and in hedge mode on the other one; below 0 for a short position. Without it, nothing is.
   */
  positionQty?: Numeric;
  reversePositionQty?: Numeric;
  /** In the base coin, or as a value. */
  invest: Numeric;
  investSide: InvestSymbolSide;
  orderSide: CustomOrderSide;
  reduceOnly: boolean;
  precision?: number;
  amountPrecision?: number;
  leverageRow?: { maxNotional: Numeric };
  markPrice: Numeric;
  /** At which price the order is reckoned: its limit, or the mark price. */
  esMarkPrice: Numeric;
  avgMarkPrice: Numeric;
}

/**
 * What the position would be worth after an order, and how much its tier leaves room for, in the order's unit; "NaN" where nobody
 * tells its limit.
 */
const getEstNotional = (order: Estimate): [notional: string, room: string] => {
  const { positionMode, positionQty, reversePositionQty, orderSide, reduceOnly } = order;
  const { markPrice, esMarkPrice, avgMarkPrice, precision = 2, amountPrecision = 2 } = order;
  const sign = orderSide === 'BUY' ? 1 : -1;
  const isHedge = isOpenCloseMode(positionMode);
  // Against the order's own direction what is held counts below 0: the order closes it first.
  let held = new SafeDecimal(positionQty ?? 0).times(sign);
  if (isHedge) held = held.abs();
  if (isHedge && order.marginType === 'CROSS')
    held = held.plus(new SafeDecimal(reversePositionQty ?? 0).abs());
  const invest = new SafeDecimal(order.invest).abs().times(isHedge && reduceOnly ? -1 : 1);

  const room = new SafeDecimal(orNaN(order.leverageRow?.maxNotional)).minus(held.times(markPrice));
  const isPriced = Number(markPrice) !== 0 && Number(esMarkPrice) !== 0;
  const after =
    order.investSide === 'base' ? held.plus(invest).times(esMarkPrice) : held.times(esMarkPrice).plus(invest);
  const notional = NumberCommonUtils.effectiveDecimal(after.abs(), precision, SafeDecimal.ROUND_UP);
  if (room.lessThanOrEqualTo(0) || !isPriced) return [notional, '0'];
  if (order.investSide !== 'base') return [notional, NumberCommonUtils.effectiveDecimal(room, precision)];
  const highest = SafeDecimal.max(avgMarkPrice, esMarkPrice);
  return [notional, NumberCommonUtils.effectiveDecimal(room.div(highest), amountPrecision)];
};

/** How much worse than the mark price a market order may be filled: it needs margin for that, too. */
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
  const filled = latest.times(new SafeDecimal(marketImpact).times(sign).plus(1));
  return SafeDecimal.max(0, filled.minus(markPrice).times(sign));
};

interface Reversal {
  position: Pick<FuturesPosition, 'leverage' | 'isolated_mode'> &
    Parameters<typeof getPositionReleaseAvailable>[0];
  markPrice: Numeric;
  tradePrice: Numeric;
  availableMargin: Numeric;
  reverseQtyAbs: Numeric;
  totalUPNL: Numeric;
  totalInitMargin: Numeric;
  priceDiff: Numeric;
  /** Of a value: what closes and what opens cost it once each. */
  feeRate: Numeric;
}

/** The largest order that turns a position round: what closes it, and what can then be opened on the other side. */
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
  let funds: SafeDecimal;
  if (position.isolated_mode !== 'CROSS') funds = available.plus(getPositionReleaseAvailable(position));
  else if (available.greaterThan(0)) funds = available.plus(quantity.times(unitMargin));
  else {
    const margin = quantity.times(markPrice).div(leverage);
    funds = new SafeDecimal(totalUPNL).times(margin.div(totalInitMargin)).plus(margin).plus(available);
  }
  const left = SafeDecimal.max(0, funds.minus(quantity.times(unitFee)));
  return left.div(unitMargin.plus(unitFee).plus(priceDiff)).plus(quantity);
};

interface TrailingStop {
  position_side: ReceivedSides['position_side'];
  /** Whether it begins at a price of its own. */
  toggleActivation?: boolean;
  activationPrice?: Numeric;
  callbackType: TriggerCallBackType;
  callbackValue?: Numeric;
  /** The one that is being changed. */
  order?: { trigger_id?: string; trailing_peak?: Numeric };
  latestPrice?: Numeric;
}

/** Where a trailing stop would close the position, if the price turned now. */
const getTrackClosePrice = ({
  position_side,
  toggleActivation,
  activationPrice,
  callbackType,
  callbackValue,
  order,
  latestPrice,
}: TrailingStop): SafeDecimal | undefined => {
  const current = order?.trigger_id ? order.trailing_peak : latestPrice;
  const from = new SafeDecimal((toggleActivation ? activationPrice : current) ?? 0);
  const callback = new SafeDecimal(callbackValue ?? 0).times(position_side === 'LONG' ? 1 : -1);
  if (from.isZero() || callback.isZero()) return undefined;
  return from.minus(callbackType === 'CALLBACK_RATE' ? from.times(callback).div(100) : callback);
};

/** Small reckonings about orders and positions. None rounds unless it gives a text. */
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
