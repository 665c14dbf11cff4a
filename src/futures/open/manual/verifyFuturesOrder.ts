import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { type BookOrder, bookOrderOf } from '@/futures/terms/bookLevel';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import type { FuturePositionSide, FuturesRequestStatus } from '@/order/terms';
import { type CompleteForm, type FutureUIOrderParams, orderSizeOf, type SizedForm } from './futuresOrder';
import { closesOnly, verifyCanBuy, verifyOpening, verifyRiskState } from './orderFundsChecks';
import { checkLimitPriceImpact, isFarFromMarket, verifyPostPrice } from './orderPriceChecks';
import { validateGtMaxQty as isAboveMaxSize, verifyQtyLimit } from './orderSizeLimits';

// Checks the order form of futures, and creates the request from it. The exchange would reject an invalid order as well, but these
// checks can say what the user has to change. `verifyFuturesOrder` runs all of them. `FutureUIOrderParams` explains the fields of
// the form.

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

const needsCurrentPrice = ({ reduceOnly, investSide, orderType }: FutureUIOrderParams): boolean => {
  if (!reduceOnly) return true;
  // Compared with the limit price: see `verifyPostPrice`.
  if (orderType === 'POST') return true;
  // Converts the entered value into the quantity to close.
  return CalculateUtils.isFuturesMarket(orderType) && investSide !== 'base';
};

const verifyBaseParams = (form: FutureUIOrderParams) => {
  const { curPrice, price, amount, investSide, orderType } = form;
  if (isEmpty(curPrice) && needsCurrentPrice(form)) throw tradeError('TRADE_NO_CURRENT_PRICE');
  if (CalculateUtils.isFuturesLimit(orderType)) {
    if (isEmpty(price)) throw tradeError('TRADE_NO_LIMIT_PRICE');
    if (price && price.length > maxPriceLength) throw tradeError('TRADE_PRICE_LENGTH_EXCEED');
  }
  if (isEmpty(amount)) throw tradeError(investSide === 'quote' ? 'TRADE_NO_VALUE' : 'TRADE_NO_INVEST');
};

const isComplete = (form: FutureUIOrderParams): form is CompleteForm =>
  form.positionMode !== undefined && form.marginType !== undefined && !isEmpty(form.leverage);

/** MARKET takes a value and MARKET_QTY a quantity. Mixed up, 2 bitcoins would become 2 dollars. */
const requestTypeOf = ({ orderType, isLimit, isByValue }: SizedForm) => {
  if (isLimit) return orderType;
  return isByValue ? 'MARKET' : 'MARKET_QTY';
};

const requestOf = (order: SizedForm, isTwap: boolean): FutureOrderRequest => {
  const { symbol, side, reduceOnly = false, positionMode, isLimit, quantity, value, isByValue } = order;
  const { ask1, bid1, level } = order;
  const size = isByValue
    ? { spending: value.toFixed() }
    : { [isTwap ? 'qty' : 'amount']: quantity.toFixed() };
  return {
    type: requestTypeOf(order),
    symbol: symbol.symbol,
    side,
    position_side: CalculateUtils.getPositionSide(positionMode, reduceOnly, side),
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
  const status = isFarFromMarket(order) ? 'LimitPriceExceed' : 'Normal';
  return { request: requestOf(order, isTwap), status, isTwap };
};
