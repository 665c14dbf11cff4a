import { botData } from '@/bot/card/life';
import { typedNumber, typedPercent } from '@/bot/create/typed';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';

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

const firstSet = (...values: unknown[]) => values.map(typedNumber).find(Boolean) ?? '';

/** A new form, which begins with the prices of an order that is made again. Its amount belongs to that day's balance. */
export const draftOf = (order: ExchangeOrder | undefined, wayOf: (data: Data) => number): OrderDraft => {
  const data = order ? botData(order) : {};
  return {
    way: order ? wayOf(data) : 0,
    trigger: firstSet(data.stop, data.trigger),
    price: firstSet(data.buy, data.limit),
    trailing: typedPercent(data.trailing_percentage),
    amount: '',
    takeProfit: typedNumber(data.profit_stop),
    stopLoss: typedNumber(data.loss_stop),
  };
};
