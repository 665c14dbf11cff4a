import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { costDecimals, TradeValidator } from '@/order/submit/TradeValidator';
import type { CustomOrderSide } from '@/order/terms';

/** Values of the order form. */
export interface SpotUIOrder {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** ONE_CLICK: at the market price with a slippage limit; sent by `createOneClickSpotOrder`. */
  orderType: 'LIMIT' | 'MARKET' | 'ONE_CLICK';
  /** The order may only wait in the order book, and never trade at once. */
  isPostOnly?: boolean;
  /** Quantity in the base coin. For purchases without a limit price, the value in the quote coin. */
  amount: string;
  /** Limit price. */
  price?: string;
  /** Current price, with which market orders are checked against the pair's limits. */
  curPrice: string | number;
  /** Best prices, sent with the order. Default: those of the displayed order book. */
  ask1?: number;
  bid1?: number;
}

/** Size of an order, as requests contain it: a budget in the quote coin (`spending`), or a quantity in the base coin (`amount`). */
type Size = Partial<Record<'amount' | 'price' | 'spending', string>>;

/**
 * The size of an order, rounded to the pair's decimals. Needs no market price: after a lost response, the app searches for the
 * order by its size, even if the price is unknown by then.
 */
export const spotSizeOf = ({
  symbol,
  side,
  orderType,
  amount,
  price = '',
}: Omit<SpotUIOrder, 'curPrice'>): Size => {
  if (orderType !== 'LIMIT' && side === 'BUY')
    return { spending: new SafeDecimal(amount).toDecimalPlaces(costDecimals(symbol)).toFixed() };
  const quantity = new SafeDecimal(amount).toDecimalPlaces(symbol.amount).toFixed();
  return orderType === 'LIMIT'
    ? { amount: quantity, price: new SafeDecimal(price).toFixed() }
    : { amount: quantity };
};

/**
 * Throws if a value is missing, or the pair doesn't allow the size. `filled`: when an order is edited, its filled part, which
 * `amount` excludes. Messages include it, as users enter the amount of the whole order.
 */
export const checkSpotSize = (order: SpotUIOrder, filled = 0): void => {
  const { symbol, orderType, price, curPrice } = order;
  if (!new SafeDecimal(order.amount).greaterThan(0)) throw tradeError('TRADE_NO_INVEST');
  if (orderType === 'LIMIT' && !new SafeDecimal(price ?? '').greaterThan(0))
    throw tradeError('TRADE_NO_LIMIT_PRICE');
  const { spending, amount = '' } = spotSizeOf(order);
  if (orderType === 'LIMIT') {
    const [reduceOnly, verifyMax] = [false, true];
    const error = TradeValidator.validateLimitQty(
      new SafeDecimal(amount),
      symbol,
      new SafeDecimal(price ?? ''),
      reduceOnly,
      verifyMax,
      filled,
    );
    if (error) throw error;
    return;
  }
  if (!(Number(curPrice) > 0)) throw tradeError('TRADE_NO_CURRENT_PRICE');
  const market = { symbol, tradePrice: curPrice, leverage: 1 };
  const exceededLimit =
    spending === undefined
      ? TradeValidator.getValidateMarketQty({ ...market, value: new SafeDecimal(amount), investSide: 'base' })
      : TradeValidator.getValidateMarketSpending({
          ...market,
          value: new SafeDecimal(spending),
          investSide: 'quote',
        });
  if (exceededLimit) throw exceededLimit.error;
};
