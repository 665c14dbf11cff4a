import { $st } from '@/base/texts/translate';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { type BookOrder, bookOrderOf } from '@/futures/terms/bookLevel';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { TradeValidator, worstPrice } from '@/order/submit/TradeValidator';
import type { FuturePositionSide, FuturesRequestStatus } from '@/order/terms';
import { type CompleteForm, type FutureUIOrderParams, orderSizeOf, type SizedForm } from './futuresOrder';
import { verifyEsNotionalGtMaxEs as verifyPositionValue } from './orderLimits';
import { validateGtMaxQty as isAboveMaxSize, verifyQtyLimit } from './orderSizeLimits';

// Checks the order form of futures, and creates the request from it. The exchange would reject an invalid order as well, but these
// checks can say what the user has to change. `verifyFuturesOrder` runs all of them. `FutureUIOrderParams` explains the fields of
// the form, and `SizedOrder` those that are calculated from them.

/** Body of an order request. */
export interface FutureOrderRequest extends Partial<BookOrder>, Record<string, unknown> {
  type: FutureUIOrderParams['orderType'];
  symbol: string;
  side: FutureUIOrderParams['side'];
  position_side: FuturePositionSide;
  price?: string;
  /** Quantity. Orders have either this or `spending`, their value. */
  amount?: string;
  spending?: string;
  /** Replaces `amount` in TWAP orders (time-weighted average price), which are filled in slices. */
  qty?: string;
}

export interface FutureOrderVerifyResult {
  request: FutureOrderRequest;
  /** Whether the limit is so far from the market price that the user must confirm it. */
  status: FuturesRequestStatus;
  /** The order closes more than the maximum order size, and is filled in slices. */
  isTwap: boolean;
}

const isEmpty = (value?: string | number) => new SafeDecimal(value ?? 0).isZero();
/** In characters. */
const maxPriceLength = 20;

/** Closing orders only need a current price if their type or unit depends on it. */
const needsPrice = ({ reduceOnly, investSide, orderType }: FutureUIOrderParams): boolean =>
  !reduceOnly || orderType === 'POST' || (CalculateUtils.isFuturesMarket(orderType) && investSide !== 'base');

const verifyBaseParams = (form: FutureUIOrderParams) => {
  const { curPrice, price, amount, investSide, orderType } = form;
  if (isEmpty(curPrice) && needsPrice(form)) throw tradeError('TRADE_NO_CURRENT_PRICE');
  if (CalculateUtils.isFuturesLimit(orderType)) {
    if (isEmpty(price)) throw tradeError('TRADE_NO_LIMIT_PRICE');
    if (price && price.length > maxPriceLength) throw tradeError('TRADE_PRICE_LENGTH_EXCEED');
  }
  if (isEmpty(amount)) throw tradeError(investSide === 'quote' ? 'TRADE_NO_VALUE' : 'TRADE_NO_INVEST');
};

const isComplete = (form: FutureUIOrderParams): form is CompleteForm =>
  form.positionMode !== undefined && form.marginType !== undefined && !isEmpty(form.leverage);

const positionSideOf = ({ positionMode, reduceOnly = false, side }: CompleteForm) =>
  CalculateUtils.getPositionSide(positionMode, reduceOnly, side);

/**
 * Orders that open a position need margin, and a leverage that allows the position's size. `esNotional` is the estimated value of
 * the position after the order.
 */
const verifyOpening = (order: SizedForm) => {
  const { available, canBuy, leverageConfigRow, maxLeverage = Number.NaN, esNotional, investSide } = order;
  const availableMargin = new SafeDecimal(orNaN(available));
  if (availableMargin.isNaN()) throw tradeError('TRADE_ACCOUNT_NOT_READY');
  // Without margin, an order can still close an opposite position, which `canBuy` includes.
  const canTradeNothing = canBuy !== undefined && new SafeDecimal(canBuy).lessThanOrEqualTo(0);
  if (!availableMargin.greaterThan(0) && canTradeNothing)
    throw tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  // The user's leverage is above the pair's maximum, which the exchange can lower.
  if (!leverageConfigRow)
    throw {
      code: 'LEVERAGE_EXCEEDED',
      message: $st('simple_futures_leverage_symbol_changed_exceeded', { leverage: maxLeverage }),
    };
  verifyPositionValue(esNotional, leverageConfigRow.maxNotional, investSide);
};

/** Whether an order only closes a position. In one-way mode, each order first closes an opposite one, by the quantity `closing`. */
const closesOnly = ({ reduceOnly, closing = '0', quantity }: SizedForm) =>
  reduceOnly || (quantity.greaterThan(0) && quantity.lessThanOrEqualTo(closing));

/** Throws while the exchange takes no orders from the account. */
export const verifyRiskState = ({ riskState = 'TRADING' }: Pick<FutureUIOrderParams, 'riskState'>) => {
  if (riskState !== 'TRADING' && riskState !== 'HOLDING') throw tradeError('TRADE_ACCOUNT_IN_LIQUIDATION');
};

/** Rejects orders that are larger than the balance allows, or than the position that they close. */
const verifyCanBuy = (order: SizedForm) => {
  const { canBuy, investSide, quantity, value, symbol, leverage, side, filled = 0 } = order;
  // Undefined for the parts of a split order, which are checked together.
  if (canBuy === undefined || canBuy === '') return;
  // `canBuy` is a quantity if the user enters one, or else an order value, even if the user enters the margin (`cost`).
  const orderSize = investSide === 'base' ? quantity : value;
  const isTooLarge = orderSize.greaterThan(canBuy);
  if (!isTooLarge) return;
  if (CalculateUtils.isClosePosition(side, positionSideOf(order)))
    throw tradeError('CLOSE_POSITION_MORE_THAN_CAN_BUY');
  // The message states the maximum in the unit that the user enters.
  const maxUnfilled = new SafeDecimal(canBuy).div(investSide === 'cost' ? leverage : 1);
  // Users enter the whole amount of an edited order, including its filled part.
  const maxAmount = maxUnfilled.plus(filled);
  const max = TradeValidator.formatValue(maxAmount, symbol, investSide, SafeDecimal.ROUND_DOWN);
  throw tradeError(investSide === 'base' ? 'TRADE_BASE_TOO_HIGH' : 'TRADE_QUOTE_TOO_HIGH', { max });
};

/** Rejects limit prices far beyond the market price, which are probably typing errors. */
export const checkLimitPriceImpact = ({
  symbol,
  orderType,
  side,
  price,
  curPrice,
  markPrice,
}: Pick<FutureUIOrderParams, 'symbol' | 'orderType' | 'side' | 'price' | 'curPrice' | 'markPrice'>) => {
  const impact = symbol.originData.max_impact_limit;
  const marketPrice = new SafeDecimal(orNaN(markPrice || curPrice));
  if (!CalculateUtils.isFuturesLimit(orderType) || isEmpty(impact) || !marketPrice.greaterThan(0)) return;
  const worst = worstPrice(marketPrice, side, impact ?? 0);
  const isBuy = side === 'BUY';
  const isPastWorst = isBuy ? worst.lessThan(price ?? 0) : worst.greaterThan(price ?? 0);
  if (!isPastWorst) return;
  // Coin-margined pairs are displayed inverted: a traded price that is too low is too high for the user.
  const isTooHigh = isBuy !== SymbolUtils.isFuturesCMSymbol(symbol);
  throw tradeError(isTooHigh ? 'TRADE_LIMIT_PRICE_HIGH' : 'TRADE_LIMIT_PRICE_LOW');
};

const verifyPostPrice = ({ orderType, side, tradePrice, curPrice }: SizedForm) => {
  if (orderType !== 'POST') return;
  const current = new SafeDecimal(orNaN(curPrice));
  if (side === 'BUY' && tradePrice.greaterThan(current)) throw tradeError('TRADE_LIMIT_POST_PRICE_HIGH');
  if (side === 'SELL' && tradePrice.lessThan(current)) throw tradeError('TRADE_LIMIT_POST_PRICE_LOW');
};

/** MARKET takes a value and MARKET_QTY a quantity. Mixed up, 2 bitcoins would become 2 dollars. */
const requestTypeOf = ({ orderType, isLimit, isByValue }: SizedForm) => {
  if (isLimit) return orderType;
  return isByValue ? 'MARKET' : 'MARKET_QTY';
};

const requestOf = (order: SizedForm, isTwap: boolean): FutureOrderRequest => {
  const { symbol, side, isLimit, quantity, value, isByValue, ask1, bid1, level } = order;
  const size = isByValue
    ? { spending: value.toFixed() }
    : { [isTwap ? 'qty' : 'amount']: quantity.toFixed() };
  return {
    type: requestTypeOf(order),
    symbol: symbol.symbol,
    side,
    position_side: positionSideOf(order),
    ...(isLimit && { price: order.tradePrice.toFixed() }),
    ...size,
    ...(isLimit && !isTwap && level && bookOrderOf(level, side)),
    // The best prices of the order book that the user saw.
    ...(!isTwap && ask1 && ask1 > 0 && { ask1 }),
    ...(!isTwap && bid1 && bid1 > 0 && { bid1 }),
  };
};

const withSize = (form: FutureUIOrderParams): SizedForm => {
  if (!isComplete(form)) throw tradeError('TRADE_ACCOUNT_NOT_READY');
  return { ...form, ...orderSizeOf(form) };
};
/** Whether an order is sent as a TWAP order: closing orders that exceed the maximum order size are filled in slices. */
const isSliced = (order: SizedForm): boolean => order.reduceOnly === true && isAboveMaxSize(order);

/** Recreates the request of a sent order. Doesn't validate it again, as the order itself has used up the margin. */
export const sentRequestOf = (form: FutureUIOrderParams): FutureOrderRequest => {
  const order = withSize(form);
  return requestOf(order, isSliced(order));
};

/** Validates a form and creates its request. Throws a `TradeError` for the first problem. */
export const verifyFuturesOrder = (form: FutureUIOrderParams): FutureOrderVerifyResult => {
  verifyBaseParams(form);
  const order = withSize(form);
  if (!closesOnly(order)) verifyOpening(order);
  verifyRiskState(order);
  verifyCanBuy(order);
  const isTwap = isSliced(order);
  verifyQtyLimit(order, { verifyMax: !isTwap });
  if (!order.disableCheckLimitPrice) checkLimitPriceImpact(order);
  verifyPostPrice(order);
  const isFar =
    order.orderType === 'LIMIT' &&
    !isEmpty(order.curPrice) &&
    isPriceOutOfTolerance(order.side, order.tradePrice, order.curPrice ?? 0);
  return { request: requestOf(order, isTwap), status: isFar ? 'LimitPriceExceed' : 'Normal', isTwap };
};
