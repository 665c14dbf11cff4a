import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { LeverageTier } from '@/futures/pair/allLeverageTiers';
import type { FeeType } from '@/futures/pair/feeRates';
import type { BookLevel } from '@/futures/terms/bookLevel';
import type { TraderAccountRiskState } from '@/futures/terms/funds';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import type {
  CustomOrderSide,
  CustomOrderType,
  FutureMarginType,
  InvestSymbolSide,
  OrderPositionMode,
} from '@/order/terms';

type NumberOrText = string | number;

/** Content of an order form. Plain data, so that it can be copied when the user submits it. */
export interface FutureUIOrderParams {
  symbol: ExchangeSymbol;
  orderType: CustomOrderType;
  side: CustomOrderSide;
  reduceOnly?: boolean;
  /** User input. For an edited order without the part that is already filled, see `filled`. */
  amount: string;
  /** Unit of `amount`: the base coin, the order value (`quote`) or the margin (`cost`). */
  investSide: InvestSymbolSide;
  /** Limit price. */
  price?: string;
  /** The price is a suggestion from the order book, not user input. */
  isPriceSuggested?: boolean;
  /** Set if the order takes its price from the order book. */
  level?: BookLevel;
  /** Last traded price. */
  curPrice?: NumberOrText;
  markPrice?: NumberOrText;

  // Server data of the account and the pair. Orders can't be sent until it is complete.

  /** `BUYSELL` is the one-way mode, `OPENCLOSE` the hedge mode. */
  positionMode?: OrderPositionMode;
  marginType?: FutureMarginType;
  leverage?: number;
  /** Limits the value of the position at this leverage. */
  leverageConfigRow?: LeverageTier;
  /** Maximum leverage of the pair. */
  maxLeverage?: number;
  riskState?: TraderAccountRiskState;

  /** Available balance, in the quote coin. */
  available?: NumberOrText;
  /** Maximum order size: in the base coin if `investSide` is `base`, or else as an order value. */
  canBuy?: NumberOrText;
  /** Estimated value of the position after the order. */
  esNotional?: NumberOrText;
  /**
   * Quantity of an opposite position that the order closes first. Undefined for one of several orders that are spread over a price
   * range, as it is calculated for all of them together.
   */
  closing?: string;
  /**
   * Filled part of an edited order. Users enter the whole amount, from which `remainingQuantityOf` subtracts this part. Messages
   * add it again.
   */
  filled?: NumberOrText;
  /** Skips `checkLimitPriceImpact`. For trigger orders, whose price can be far from the current one. */
  disableCheckLimitPrice?: boolean;
  /** Best prices of the order book as displayed. */
  ask1?: number;
  bid1?: number;
}

/** The user's input, without values that change by themselves. Identifies a repeated order after a lost response. */
export const userInputOf = (form: FutureUIOrderParams) => {
  const { symbol, orderType, side, reduceOnly, amount, investSide, level, leverage, marginType } = form;
  const enteredPrice = form.isPriceSuggested ? undefined : form.price;
  // For a price from the order book, the level counts and not the price.
  const price = level ? [level.tier, level.isChasing] : enteredPrice;
  return [symbol.symbol, orderType, side, reduceOnly, amount, investSide, price, leverage, marginType];
};

/**
 * Which fee rate an order pays: maker or taker. A limit order that can be filled immediately pays the taker fee. The exchange
 * rejects such an order if its type is `POST`.
 */
export const orderFeeTypeOf = ({
  orderType,
  side,
  price = 0,
  curPrice = 0,
}: Pick<FutureUIOrderParams, 'orderType' | 'side'> & { price?: Numeric; curPrice?: Numeric }): FeeType => {
  if (orderType !== 'LIMIT') return orderType === 'POST' ? 'maker' : 'taker';
  const [limit, current] = [new SafeDecimal(price), new SafeDecimal(curPrice)];
  if (!limit.greaterThan(0) || !current.greaterThan(0)) return 'taker';
  const isMaker = side === 'BUY' ? limit.lessThan(current) : limit.greaterThan(current);
  return isMaker ? 'maker' : 'taker';
};

/** Order size as it will be sent, rounded to the pair's decimals. */
export interface SizedOrder {
  isLimit: boolean;
  /** The limit price, or else the current price. */
  tradePrice: SafeDecimal;
  quantity: SafeDecimal;
  value: SafeDecimal;
  /** Whether the order is sent as a value. The exchange then calculates the quantity. */
  isByValue: boolean;
}

/** A form with complete server data. */
export type CompleteForm = Required<Pick<FutureUIOrderParams, 'positionMode' | 'marginType' | 'leverage'>> &
  FutureUIOrderParams;
export type SizedForm = CompleteForm & SizedOrder;

/** Calculates the size of an order from the user's input, which is a quantity, an order value or a margin. */
export const orderSizeOf = ({
  symbol,
  orderType,
  reduceOnly,
  amount,
  investSide,
  leverage,
  price,
  curPrice,
}: Omit<FutureUIOrderParams, 'side'>): SizedOrder => {
  const isLimit = CalculateUtils.isFuturesLimit(orderType);
  const tradePrice = new SafeDecimal((isLimit ? price : curPrice) ?? 0);
  const isByValue = !isLimit && !reduceOnly && investSide !== 'base';
  const zero = new SafeDecimal(0);
  // Such an order only needs a quantity. All others also need a value, which depends on the price.
  const closesByQuantity = reduceOnly && investSide === 'base';
  if (tradePrice.isZero() && !closesByQuantity)
    return { isLimit, tradePrice, quantity: zero, value: zero, isByValue };
  const requestedQuantity = CalculateUtils.getBaseInvest(amount, investSide, tradePrice, leverage);
  // When closing by value, rounding down could leave a tiny remainder.
  const rounding = reduceOnly ? SafeDecimal.ROUND_HALF_UP : SafeDecimal.ROUND_DOWN;
  const quantity = requestedQuantity.toDecimalPlaces(symbol.amount, rounding);
  const value = isByValue
    ? new SafeDecimal(amount)
        .times(investSide === 'cost' ? (leverage ?? 1) : 1)
        .toDecimalPlaces(costDecimals(symbol))
    : quantity.times(tradePrice);
  return { isLimit, tradePrice, quantity, value, isByValue };
};
