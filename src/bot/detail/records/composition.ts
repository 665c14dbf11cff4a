import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { SmartRebalanceOrder } from '@/trade_api/orders/kinds/portfolios';

/** One coin of a basket. */
export interface Part {
  coin: string;
  name: string;
  amount: string;
  /** In the quote coin. */
  value: string;
  /** Of the whole basket: 0.25 is a quarter. */
  share: string;
}

interface Held {
  coin: string;
  name: string;
  amount: SafeDecimal;
  price: SafeDecimal;
}

/** The money that is left stands with its coin where the basket has that, too, and behind the others if not. */
const partsOf = (held: Held[], quote: string, money: number): Part[] => {
  const name = SymbolDataProvider.getCoinDisplay(quote);
  const isIn = held.some(({ coin }) => coin === quote);
  const cash = { coin: quote, name, amount: new SafeDecimal(money), price: new SafeDecimal(1) };
  const all = isIn
    ? held.map((part) => (part.coin === quote ? { ...part, amount: part.amount.plus(money) } : part))
    : [...held, cash];
  const total = all.reduce((sum, { amount, price }) => sum.plus(amount.times(price)), new SafeDecimal(0));
  return all.map(({ amount, price, ...part }) => {
    const value = amount.times(price);
    const share = total.isZero() ? total : value.div(total).toDecimalPlaces(4);
    return { ...part, amount: amount.toFixed(), value: value.toFixed(), share: share.toFixed() };
  });
};

interface Basket {
  rebalance: SmartRebalanceOrder;
  quote: string;
  isRunning: boolean;
}

/** What a basket holds, or held when it ended. A coin without a price counts at that of its start. */
export const currentParts = (
  { rebalance, quote, isRunning }: Basket,
  priceOf: (coin: string) => number | undefined,
): Part[] =>
  partsOf(
    rebalance.coins
      .filter(({ isDeleted }) => !isDeleted)
      .map((coin) => {
        const latest = isRunning ? priceOf(coin.base) || coin.initPrice : coin.closePrice;
        return {
          coin: coin.base,
          name: coin.baseDisplay,
          amount: new SafeDecimal(isRunning ? coin.currentBaseAmount : coin.closeBaseAmount),
          price: new SafeDecimal(coin.base === quote ? 1 : latest),
        };
      }),
    quote,
    isRunning ? rebalance.currentQuoteAmount : rebalance.closedQuoteAmount,
  );

/** With what it began. The coin whose trigger price was reached counts at that price. */
export const initialParts = ({ rebalance, quote, isRunning }: Basket): Part[] =>
  partsOf(
    rebalance.coins
      .filter(({ initBaseAmount }) => initBaseAmount !== 0)
      .map((coin) => ({
        coin: coin.base,
        name: coin.baseDisplay,
        amount: new SafeDecimal(coin.initBaseAmount),
        price: new SafeDecimal(coin.base === quote ? 1 : coin.triggerTime ? coin.condition : coin.initPrice),
      })),
    quote,
    isRunning && !rebalance.conditionTriggered ? rebalance.currentQuoteAmount : rebalance.initQuoteAmount,
  );
