import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { LeverageTier } from '@/futures/pair/allLeverageTiers';
import type { PaidRate } from '@/futures/pair/feeRates';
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

type Figure = string | number;

/** A filled order form: plain data, so that it can be frozen at the tap. */
export interface FutureUIOrderParams {
  symbol: ExchangeSymbol;
  orderType: CustomOrderType;
  side: CustomOrderSide;
  reduceOnly?: boolean;
  /** As it was typed, in the unit that was chosen. */
  amount: string;
  investSide: InvestSymbolSide;
  /** The limit price. */
  price?: string;
  /** Nobody has typed that price: it stands there because the book suggested it. */
  isPriceSuggested?: boolean;
  level?: BookLevel;
  curPrice?: Figure;
  markPrice?: Figure;

  /** What the server says of the account and the pair. Nothing is ordered before all of it is known. */
  positionMode?: OrderPositionMode;
  marginType?: FutureMarginType;
  leverage?: number;
  leverageConfigRow?: LeverageTier;
  riskState?: TraderAccountRiskState;

  available?: Figure;
  /** The most that can be ordered: in the base coin, or as a value where the amount is one. */
  canBuy?: Figure;
  /** What the position would be worth afterwards. */
  esNotional?: Figure;
  disableCheckLimitPrice?: boolean;
  ask1?: number;
  bid1?: number;
}

/** What the user has chosen and typed: all of a form that doesn't move by itself. */
export const typedIn = (form: FutureUIOrderParams) => {
  const { symbol, orderType, side, reduceOnly, amount, investSide, level, leverage, marginType } = form;
  const typedPrice = form.isPriceSuggested ? undefined : form.price;
  // Whoever takes the book's price has chosen its level.
  const price = level ? [level.tier, level.isChasing] : typedPrice;
  return [symbol.symbol, orderType, side, reduceOnly, amount, investSide, price, leverage, marginType];
};

/** An order that will wait in the book pays the maker's fee. One whose limit the market has reached trades at once. */
export const ratePaidBy = ({
  orderType,
  side,
  price = 0,
  curPrice = 0,
}: Pick<FutureUIOrderParams, 'orderType' | 'side'> & { price?: Numeric; curPrice?: Numeric }): PaidRate => {
  if (orderType !== 'LIMIT') return orderType === 'POST' ? 'maker' : 'taker';
  const [limit, current] = [new SafeDecimal(price), new SafeDecimal(curPrice)];
  if (!limit.greaterThan(0) || !current.greaterThan(0)) return 'taker';
  const waits = side === 'BUY' ? limit.lessThan(current) : limit.greaterThan(current);
  return waits ? 'maker' : 'taker';
};

/** An order as it will be sent: cut to the decimals of its pair. */
export interface SizedOrder {
  isLimit: boolean;
  /** At which it is reckoned: its limit, or the current price. */
  tradePrice: SafeDecimal;
  quantity: SafeDecimal;
  value: SafeDecimal;
  /** Whether it is sent as a value, for the exchange to find out the quantity. */
  isByValue: boolean;
}

export const sizeOf = ({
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
  const none = new SafeDecimal(0);
  // So many coins of a position can be closed whatever they are worth.
  if (tradePrice.isZero() && !(reduceOnly && investSide === 'base'))
    return { isLimit, tradePrice, quantity: none, value: none, isByValue };
  const wanted = CalculateUtils.getBaseInvest(amount, investSide, tradePrice, leverage);
  // A position that is closed by its value must not leave a last crumb.
  const rounding = reduceOnly ? SafeDecimal.ROUND_HALF_UP : SafeDecimal.ROUND_DOWN;
  const quantity = wanted.toDecimalPlaces(symbol.amount, rounding);
  const value = isByValue
    ? new SafeDecimal(amount)
        .times(investSide === 'cost' ? (leverage ?? 1) : 1)
        .toDecimalPlaces(costDecimals(symbol))
    : quantity.times(tradePrice);
  return { isLimit, tradePrice, quantity, value, isByValue };
};
