import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { type BookOrder, bookOrderOf } from '@/futures/terms/bookLevel';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { type BrokenLimit, TradeValidator, worstPrice } from '@/order/submit/TradeValidator';
import type { FuturePositionSide, FuturesRequestStatus } from '@/order/terms';
import { type FutureUIOrderParams, type SizedOrder, sizeOf } from './futuresOrder';
import { verifyEsNotionalGtMaxEs } from './orderLimits';

/** What an order says of itself. */
export interface FutureOrderRequest extends Partial<BookOrder>, Record<string, unknown> {
  type: FutureUIOrderParams['orderType'];
  symbol: string;
  side: FutureUIOrderParams['side'];
  position_side: FuturePositionSide;
  price?: string;
  amount?: string;
  spending?: string;
  /** The same as the amount, in orders that are sliced. */
  qty?: string;
}

export interface FutureOrderVerifyResult {
  request: FutureOrderRequest;
  /** Whether the limit lies so far from the market that the user should be asked. */
  status: FuturesRequestStatus;
  /** What is too large to be closed at once goes to the market in slices. */
  isTwap: boolean;
}

/** A form of which everything is known. */
type Known = Required<Pick<FutureUIOrderParams, 'positionMode' | 'marginType' | 'leverage'>> &
  FutureUIOrderParams;
type Checked = Known & SizedOrder;

const isEmpty = (value?: string | number) => new SafeDecimal(value ?? 0).isZero();
const longestPrice = 20;

/** Who wants out doesn't wait for a price, unless the order hangs on it. */
const needsPrice = ({ reduceOnly, investSide, orderType }: FutureUIOrderParams): boolean =>
  !reduceOnly || orderType === 'POST' || (CalculateUtils.isFuturesMarket(orderType) && investSide !== 'base');

const verifyBaseParams = (form: FutureUIOrderParams) => {
  const { curPrice, price, amount, investSide, orderType } = form;
  if (isEmpty(curPrice) && needsPrice(form)) throw tradeError('TRADE_NO_CURRENT_PRICE');
  if (CalculateUtils.isFuturesLimit(orderType)) {
    if (isEmpty(price)) throw tradeError('TRADE_NO_LIMIT_PRICE');
    if (price && price.length > longestPrice) throw tradeError('TRADE_PRICE_LENGTH_EXCEED');
  }
  if (isEmpty(amount)) throw tradeError(investSide === 'quote' ? 'TRADE_NO_VALUE' : 'TRADE_NO_INVEST');
};

const isKnown = (form: FutureUIOrderParams): form is Known =>
  form.positionMode !== undefined && form.marginType !== undefined && !isEmpty(form.leverage);

const positionSideOf = ({ positionMode, reduceOnly = false, side }: Known) =>
  CalculateUtils.getPositionSide(positionMode, reduceOnly, side);

/** What opens a position needs money, and a leverage that allows its size. */
const verifyOpening = ({ available, canBuy, leverageConfigRow, esNotional, investSide }: Checked) => {
  const [free, most] = [available, canBuy].map((figure) => new SafeDecimal(orNaN(figure)));
  if (!free || free.isNaN()) throw tradeError('TRADE_ACCOUNT_NOT_READY');
  // An order against what is held may close it without any money.
  if (!free.greaterThan(0) && !most?.greaterThan(0)) throw tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  if (!leverageConfigRow) throw tradeError('TRADE_NOT_HAVE_LEVERAGED_CONFIG');
  verifyEsNotionalGtMaxEs(esNotional, leverageConfigRow.maxNotional, investSide);
};

const verifyRiskState = ({ riskState = 'TRADING' }: Checked) => {
  if (riskState !== 'TRADING' && riskState !== 'HOLDING') throw tradeError('TRADE_ACCOUNT_IN_LIQUIDATION');
};

const verifyCanBuy = (order: Checked) => {
  const { canBuy, investSide, quantity, value, symbol, leverage, side } = order;
  if (canBuy === undefined || canBuy === '') return;
  if (!(investSide === 'base' ? quantity : value).greaterThan(canBuy)) return;
  if (CalculateUtils.isClosePosition(side, positionSideOf(order)))
    throw tradeError('CLOSE_POSITION_MORE_THAN_CAN_BUY');
  const most = new SafeDecimal(canBuy).div(investSide === 'cost' ? leverage : 1);
  const max = TradeValidator.formatValue(most, symbol, investSide, SafeDecimal.ROUND_DOWN);
  throw tradeError(investSide === 'base' ? 'TRADE_BASE_TOO_HIGH' : 'TRADE_QUOTE_TOO_HIGH', { max });
};

/** Whether an order is larger than the pair's largest. */
export const validateGtMaxQty = ({
  symbol,
  isLimit,
  quantity,
  value,
}: Pick<Checked, 'symbol' | 'isLimit' | 'quantity' | 'value'>): boolean =>
  isLimit
    ? quantity.greaterThan(TradeValidator.getMaxLimitQty(symbol))
    : quantity.greaterThan(TradeValidator.getMaxMarketQty(symbol)) ||
      value.greaterThan(TradeValidator.getMaxMarketSpending(symbol));

/** Of two broken limits the one that is harder to keep: whoever keeps it keeps both. */
const harder = (first?: BrokenLimit, second?: BrokenLimit): BrokenLimit | undefined => {
  if (!first || !second || first.errorType !== second.errorType) return first ?? second;
  if (first.errorType === 'tooSmall') return first.val.greaterThan(second.val) ? first : second;
  return first.val.greaterThan(second.val) ? second : first;
};

const verifyQtyLimit = (order: Checked, verifyMax: boolean) => {
  const { symbol, orderType, isLimit, tradePrice, quantity, value, reduceOnly, investSide, leverage } = order;
  const common = { symbol, reduceOnly, verifyMax, investSide, leverage, tradePrice };
  if (isLimit) {
    const error =
      investSide === 'base'
        ? TradeValidator.validateLimitQty(quantity, symbol, tradePrice, reduceOnly, verifyMax)
        : TradeValidator.validateLimitSpending({
            ...common,
            spending: value,
            symbolInfo: symbol,
            price: tradePrice,
          });
    if (error) throw error;
  } else if (CalculateUtils.isFuturesMarket(orderType)) {
    const byQuantity = TradeValidator.getValidateMarketQty({
      ...common,
      value: investSide === 'base' ? quantity : value.div(tradePrice),
    });
    const byValue = TradeValidator.getValidateMarketSpending({ ...common, value });
    const broken = investSide === 'base' ? harder(byQuantity, byValue) : harder(byValue, byQuantity);
    if (broken) throw broken.error;
  }
};

/** A limit far beyond the market would trade at prices that nobody means. */
export const checkLimitPriceImpact = ({
  symbol,
  orderType,
  side,
  price,
  curPrice,
  markPrice,
}: Pick<FutureUIOrderParams, 'symbol' | 'orderType' | 'side' | 'price' | 'curPrice' | 'markPrice'>) => {
  const impact = symbol.originData.max_impact_limit;
  const reference = new SafeDecimal(orNaN(markPrice || curPrice));
  if (!CalculateUtils.isFuturesLimit(orderType) || isEmpty(impact) || !reference.greaterThan(0)) return;
  const worst = worstPrice(reference, side, impact ?? 0);
  if (side === 'BUY' && worst.lessThan(price ?? 0)) throw tradeError('TRADE_LIMIT_PRICE_HIGH');
  if (side === 'SELL' && worst.greaterThan(price ?? 0)) throw tradeError('TRADE_LIMIT_PRICE_LOW');
};

const verifyPostPrice = ({ orderType, side, tradePrice, curPrice }: Checked) => {
  if (orderType !== 'POST') return;
  const current = new SafeDecimal(orNaN(curPrice));
  if (side === 'BUY' && tradePrice.greaterThan(current)) throw tradeError('TRADE_LIMIT_POST_PRICE_HIGH');
  if (side === 'SELL' && tradePrice.lessThan(current)) throw tradeError('TRADE_LIMIT_POST_PRICE_LOW');
};

const requestOf = (order: Checked, isTwap: boolean): FutureOrderRequest => {
  const { orderType, symbol, side, isLimit, quantity, value, isByValue, ask1, bid1, level } = order;
  const size = isByValue
    ? { spending: value.toFixed() }
    : { [isTwap ? 'qty' : 'amount']: quantity.toFixed() };
  return {
    // MARKET names a value, and MARKET_QTY a quantity: under the wrong name, 2 bitcoins would be 2 dollars.
    type: isLimit ? orderType : isByValue ? 'MARKET' : 'MARKET_QTY',
    symbol: symbol.symbol,
    side,
    position_side: positionSideOf(order),
    ...(isLimit && { price: order.tradePrice.toFixed() }),
    ...size,
    ...(isLimit && !isTwap && level && bookOrderOf(level, side)),
    ...(!isTwap && ask1 && ask1 > 0 && { ask1 }),
    ...(!isTwap && bid1 && bid1 > 0 && { bid1 }),
  };
};

const sized = (form: FutureUIOrderParams): Checked => {
  if (!isKnown(form)) throw tradeError('TRADE_ACCOUNT_NOT_READY');
  return { ...form, ...sizeOf(form) };
};
const isSliced = (order: Checked): boolean => order.reduceOnly === true && validateGtMaxQty(order);

/** What a form has sent, whatever is wrong with it by now: the order itself has taken the money that it needed. */
export const sentRequestOf = (form: FutureUIOrderParams): FutureOrderRequest => {
  const order = sized(form);
  return requestOf(order, isSliced(order));
};

/** Checks a filled form and makes its request. Throws a `TradeError` for the first thing that is wrong. */
export const verifyFuturesOrder = (form: FutureUIOrderParams): FutureOrderVerifyResult => {
  verifyBaseParams(form);
  const order = sized(form);
  if (!order.reduceOnly) verifyOpening(order);
  verifyRiskState(order);
  verifyCanBuy(order);
  const isTwap = isSliced(order);
  verifyQtyLimit(order, !isTwap);
  if (!order.disableCheckLimitPrice) checkLimitPriceImpact(order);
  verifyPostPrice(order);
  const isFar =
    order.orderType === 'LIMIT' &&
    !isEmpty(order.curPrice) &&
    isPriceOutOfTolerance(order.side, order.tradePrice, order.curPrice ?? 0);
  return { request: requestOf(order, isTwap), status: isFar ? 'LimitPriceExceed' : 'Normal', isTwap };
};
