import { botData } from '@/bot/card/botState';
import { numberFieldValue, percentFieldValue } from '@/bot/create/formNumbers';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';

/** What the user has entered into the form for an order that waits for a price. Empty texts are not set. */
export interface OrderDraft {
  /** Index of the selected order type. */
  way: number;
  trigger: string;
  price: string;
  /** In percent. */
  trailing: string;
  amount: string;
  /** Prices at which the bought coins are sold. */
  takeProfit: string;
  stopLoss: string;
}

/** Fields that stay when the user selects another pair. */
export const fieldsKeptForOtherPairs = ['way', 'trailing'] as const satisfies readonly (keyof OrderDraft)[];

const firstSet = (...values: unknown[]) => values.map(numberFieldValue).find(Boolean) ?? '';

/** Initial values, with the type and the prices of a copied order if there is one. Its amount isn't copied. */
export const draftOf = (
  order: ExchangeOrder | undefined,
  orderTypes: readonly { matches: (record: Data) => boolean }[],
): OrderDraft => {
  const data = order ? botData(order) : {};
  return {
    way: order ? orderTypes.findIndex(({ matches }) => matches(data)) : 0,
    // The names of the fields depend on the type of the order.
    trigger: firstSet(data.stop, data.trigger),
    price: firstSet(data.buy, data.limit),
    trailing: percentFieldValue(data.trailing_percentage),
    amount: '',
    takeProfit: numberFieldValue(data.profit_stop),
    stopLoss: numberFieldValue(data.loss_stop),
  };
};
