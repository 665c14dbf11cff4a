import { heldCoins } from '@/bot/read/heldCoins';
import type { SmartRebalanceOrder } from '@/bot/read/portfolioRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { CompositionRecord } from './records/portfolioRequests';

// Portfolio bots hold several coins (the basket) and rebalance them. These functions calculate the value and the share of each coin
// at different times.

/**
 * Balance of one coin in a portfolio. Without its price, only its own value is undefined, but the shares of all coins are, as the
 * total is unknown.
 */
export interface Holding {
  coin: string;
  name: string;
  amount: string;
  /** Value in the quote coin. */
  value?: string;
  /** Fraction of the total value. */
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

/** Value in the quote coin. Undefined if the price is unknown. */
const valueOf = ({ amount, price }: Pick<Part, 'amount' | 'price'>): SafeDecimal | undefined => {
  if (amount.isZero()) return amount;
  return price ? amount.times(price) : undefined;
};

/**
 * `parts` are the coins of the basket, `quoteAmount` is the money that isn't invested in them. Its coin gets a row of its own. If
 * the user has also chosen that coin for the basket, one row shows the sum.
 */
const toHoldings = (parts: readonly Part[], quote: string, quoteAmount: number): Holding[] => {
  const isInBasket = parts.some(({ coin }) => coin === quote);
  const holdings = isInBasket
    ? parts.map((part) => (part.coin === quote ? { ...part, amount: part.amount.plus(quoteAmount) } : part))
    : [...parts, { coin: quote, name: quote, amount: new SafeDecimal(quoteAmount), price: 1 }];
  const values = holdings.map(valueOf);
  const knownValues = values.filter((value) => value !== undefined);
  const total = knownValues.length === values.length ? SafeDecimal.sum(0, ...knownValues) : undefined;
  return holdings.map(({ coin, name, amount }, index) => {
    const value = values[index];
    return {
      coin,
      name,
      amount: amount.toFixed(),
      value: value?.toFixed(),
      share: value && total && shareOf(value, total),
    };
  });
};

type RebalancedCoin = SmartRebalanceOrder['coins'][number];
interface Basket {
  order: SmartRebalanceOrder;
  quote: string;
  isRunning: boolean;
}

/** Current coins of a portfolio, or those at its closing. */
export const holdingsOf = (
  { order, quote, isRunning }: Basket,
  latestPriceOf: (coin: string) => number | undefined,
): Holding[] => {
  const currentPart = ({ base, baseDisplay, currentBaseAmount }: RebalancedCoin): Part => ({
    coin: base,
    name: baseDisplay,
    amount: new SafeDecimal(currentBaseAmount),
    price: base === quote ? 1 : latestPriceOf(base),
  });
  const finalPart = ({ base, baseDisplay, closeBaseAmount, closePrice }: RebalancedCoin): Part => ({
    coin: base,
    name: baseDisplay,
    amount: new SafeDecimal(closeBaseAmount),
    price: base === quote ? 1 : closePrice,
  });
  const coins = heldCoins(order);
  return isRunning
    ? toHoldings(coins.map(currentPart), quote, order.currentQuoteAmount)
    : toHoldings(coins.map(finalPart), quote, order.closedQuoteAmount);
};

/** Initial coins at their initial prices, including coins that were removed later. */
export const firstHoldingsOf = ({ order, quote, isRunning }: Basket): Holding[] => {
  const priceOf = ({ base, initPrice, triggerTime, condition: triggerPrice }: RebalancedCoin) => {
    if (base === quote) return 1;
    // `triggerTime` is only set for the coin whose trigger price has started the bot. It was bought at that price.
    return triggerTime ? triggerPrice : initPrice;
  };
  const isWaitingForTrigger = isRunning && !order.conditionTriggered;
  return toHoldings(
    order.coins
      .filter(({ initBaseAmount }) => initBaseAmount !== 0)
      .map((coin) => ({
        coin: coin.base,
        name: coin.baseDisplay,
        amount: new SafeDecimal(coin.initBaseAmount),
        price: priceOf(coin),
      })),
    quote,
    // Until the bot starts to trade, the whole investment is still in the quote coin.
    isWaitingForTrigger ? order.currentQuoteAmount : order.initQuoteAmount,
  );
};

/** Coins of a portfolio after a change, at the prices of that time. */
export const changedHoldingsOf = ({ portfolio, quote, currentQuoteAmount }: CompositionRecord): Holding[] =>
  toHoldings(
    portfolio
      .filter(({ isDeleted }) => !isDeleted)
      .map(({ base, baseDisplay, currentBaseAmount, price }) => ({
        coin: base,
        name: baseDisplay,
        amount: new SafeDecimal(currentBaseAmount),
        price: base === quote ? 1 : price,
      })),
    quote,
    currentQuoteAmount,
  );
