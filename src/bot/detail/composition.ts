import { heldCoins } from '@/bot/read/heldCoins';
import type { SmartRebalanceOrder } from '@/bot/read/portfolioRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** One coin of a basket. What can't be valued yet has neither value nor share. */
export interface Holding {
  coin: string;
  name: string;
  amount: string;
  /** In the quote coin. */
  value?: string;
  /** Of the whole, as a fraction. */
  share?: string;
}

interface Part {
  coin: string;
  name: string;
  amount: SafeDecimal;
  price?: number;
}

const shareOf = (value: SafeDecimal, total: SafeDecimal) =>
  total.greaterThan(0) ? value.div(total).toDecimalPlaces(4).toFixed() : undefined;

/** The quote coin stands on one line, with what of it belongs to the basket. */
const compose = (parts: readonly Part[], quote: string, money: number): Holding[] => {
  const isInBasket = parts.some(({ coin }) => coin === quote);
  const all = isInBasket
    ? parts.map((part) => (part.coin === quote ? { ...part, amount: part.amount.plus(money) } : part))
    : [...parts, { coin: quote, name: quote, amount: new SafeDecimal(money), price: 1 }];
  const values = all.map(({ amount, price }) =>
    amount.isZero() ? amount : price ? amount.times(price) : undefined,
  );
  const known = values.filter((value) => value !== undefined);
  const total = known.length === values.length ? SafeDecimal.sum(0, ...known) : undefined;
  return all.map(({ coin, name, amount }, at) => {
    const value = values[at];
    return {
      coin,
      name,
      amount: amount.toFixed(),
      value: value?.toFixed(),
      share: value && total && shareOf(value, total),
    };
  });
};

interface Basket {
  order: SmartRebalanceOrder;
  quote: string;
  isRunning: boolean;
}

/** What a basket holds now, or held when it was closed. */
export const holdingsOf = (
  { order, quote, isRunning }: Basket,
  priceOf: (coin: string) => number | undefined,
): Holding[] =>
  compose(
    heldCoins(order).map(({ base, baseDisplay, currentBaseAmount, closeBaseAmount, closePrice }) => ({
      coin: base,
      name: baseDisplay,
      amount: new SafeDecimal(isRunning ? currentBaseAmount : closeBaseAmount),
      price: base === quote ? 1 : isRunning ? priceOf(base) : closePrice,
    })),
    quote,
    isRunning ? order.currentQuoteAmount : order.closedQuoteAmount,
  );

/** What it began with, at the prices of that time; coins that have left it since included. */
export const firstHoldingsOf = ({ order, quote, isRunning }: Basket): Holding[] =>
  compose(
    order.coins
      .filter(({ initBaseAmount }) => initBaseAmount !== 0)
      .map(({ base, baseDisplay, initBaseAmount, initPrice, triggerTime, condition }) => ({
        coin: base,
        name: baseDisplay,
        amount: new SafeDecimal(initBaseAmount),
        price: base === quote ? 1 : triggerTime ? condition : initPrice,
      })),
    quote,
    isRunning && !order.conditionTriggered ? order.currentQuoteAmount : order.initQuoteAmount,
  );
