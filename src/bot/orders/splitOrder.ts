import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { orderCostDecimals } from '@/bot/orderSize/moneyDecimals';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Splits a large order into equal parts at fixed intervals. Purchases are counted in the quote coin, sales in the base coin.

export interface SplitOrderForm {
  symbol: ExchangeSymbol;
  side: 'buy' | 'sell';
  /** Amount of one part. */
  amount: string;
  count: string;
  /** Seconds between two parts. Selected from a list, so it isn't checked like the typed fields. */
  interval: string;
  /** Balance of the coin in which `amount` is counted. `NaN` if unknown, which is accepted. */
  available: Numeric;
}

export const partDecimals = (symbol: ExchangeSymbol, side: 'buy' | 'sell') =>
  side === 'buy' ? orderCostDecimals(symbol) : symbol.amount;

interface ExistingOrder {
  side?: string;
  totalTimes: number;
  /** Seconds. */
  interval: number;
  totalVolume: number;
}

/** Initial values of the form. The total amount of an existing order is divided among its parts. */
export const partsOf = (
  symbol: ExchangeSymbol,
  order?: ExistingOrder,
): Pick<SplitOrderForm, 'side' | 'amount' | 'count' | 'interval'> => {
  if (!order || !(order.totalTimes > 0 && order.interval > 0))
    return { side: 'buy', amount: '', count: '20', interval: '600' };
  const side = order.side === 'sell' ? 'sell' : 'buy';
  const part = new SafeDecimal(order.totalVolume)
    .div(order.totalTimes)
    .toDecimalPlaces(partDecimals(symbol, side), SafeDecimal.ROUND_FLOOR);
  return {
    side,
    amount: part.greaterThan(0) ? part.toFixed() : '',
    count: String(order.totalTimes),
    interval: String(order.interval),
  };
};

export const totalOfParts = ({ symbol, side, amount, count }: Omit<SplitOrderForm, 'available'>) => {
  const decimals = partDecimals(symbol, side);
  const partAmount = new SafeDecimal(amount).toDecimalPlaces(decimals, SafeDecimal.ROUND_FLOOR);
  return partAmount.times(new SafeDecimal(count).toDecimalPlaces(0, SafeDecimal.ROUND_FLOOR));
};

/** Throws the first error of the form. Callers check the minimum amount of a part themselves. */
export const getSplitOrderRequest = (form: SplitOrderForm) => {
  const { symbol, side, amount, count, interval, available } = form;
  if (!isPositive(amount))
    throw invalidFormError(
      $st(side === 'buy' ? 'trade_error_input_pre_buy_count' : 'trade_error_input_pre_sell_count'),
    );
  if (!isPositive(count)) throw invalidFormError($st('trade_error_input_total_times_count'));
  const total = totalOfParts(form);
  if (total.isZero()) throw invalidFormError($st('parted_order_too_small'));
  if (total.greaterThan(available)) throw invalidFormError($st('gridPro_err_not_enough_balance'));
  return {
    type: ExchangeOrderType.twap,
    base: symbol.base,
    quote: symbol.quote,
    side,
    interval: Number(interval),
    total_times: new SafeDecimal(count).toDecimalPlaces(0, SafeDecimal.ROUND_FLOOR).toNumber(),
    total_volume: total.toFixed(),
  };
};
