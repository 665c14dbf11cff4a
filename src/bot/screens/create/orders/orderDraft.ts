import { dataOf } from '@/bot/card/life';
import { isPositive } from '@/bot/isPositive';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { type Data, textOf } from '@/trade_api/orders/fields';

/** What the user types; empty texts are not set. */
export interface OrderDraft {
  /** Which of the kind's ways, by its place. */
  way: number;
  trigger: string;
  price: string;
  /** In percent. */
  trailing: string;
  amount: string;
  takeProfit: string;
  stopLoss: string;
}

/** The servers write "0" for what isn't set. */
const setOf = (...values: unknown[]) => {
  const value = values.map(textOf).find((text) => isPositive(text));
  return value === undefined ? '' : new SafeDecimal(value).toFixed();
};

/** A new form, which begins with the prices of an order that is made again. Its amount belongs to that day's balance. */
export const draftOf = (order: ExchangeOrder | undefined, wayOf: (data: Data) => number): OrderDraft => {
  const data = order ? dataOf(order) : {};
  const trailing = setOf(data.trailing_percentage);
  return {
    way: order ? wayOf(data) : 0,
    trigger: setOf(data.stop, data.trigger),
    price: setOf(data.buy, data.limit),
    trailing: trailing && new SafeDecimal(trailing).times(100).toFixed(),
    amount: '',
    takeProfit: setOf(data.profit_stop),
    stopLoss: setOf(data.loss_stop),
  };
};
