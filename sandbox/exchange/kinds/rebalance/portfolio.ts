// Simulates the coins of portfolio bots.

import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { BotTrade } from '../../bots/history';
import type { TradingDesk } from '../../bots/tradingDesk';
import { divide, formatMoney, minOf, type Money, money, multiply, roundDown, sumOf } from '../../money';
import { affordableAmount, proceedsPerCoin } from '../../spot/trade';
import { minOrderSize, parseRatio } from '../shares';

const one = money(1);

interface Coin {
  base: string;
  /** Undefined for the quote coin. */
  pair?: Pair;
  /** Relative to the weights of the other coins. */
  weight: Money;
  /** The coin's entry in the request. */
  settings: JsonObject;
  /** The user has removed the coin from the portfolio. */
  isDeleted: boolean;
  /** Price and amount when the bot started, or when the coin was added. */
  initPrice: Money;
  initAmount: Money;
  /** Average purchase price including fees. */
  cost: Money;
  /** Average price at which the coin was sold when the bot ended. */
  closePrice?: Money;
}

/** The coins of a bot, which are traded to restore their proportions. `entries` are their settings in the request. */
export const createPortfolio = (desk: TradingDesk, entries: readonly JsonObject[]) => {
  const { quote } = desk.pair;
  let coins: Coin[] = [];
  /** Realized profit of rebalancing. */
  let profit = 0n;
  // Total value and prices after the last rebalancing: rules compare the current ones with them.
  let lastTotalValue = 0n;
  let lastPrices = new Map<Coin, Money>();
  /** Balances at the bot's end. Undefined while the bot runs. */
  let finalBalances: { quote: Money; byCoin: Map<string, Money> } | undefined;

  const priceOf = ({ pair }: Coin) => (pair ? desk.price(pair) : one);
  /** 0 for the quote coin: its balance is what purchases of the other coins leave. */
  const amountOf = ({ base, pair }: Coin) => (pair ? desk.botBalance(base) : 0n);
  const valueOf = (coin: Coin) => multiply(amountOf(coin), priceOf(coin));
  const activeCoins = () => coins.filter(({ isDeleted }) => !isDeleted);
  const targetShareOf = (coin: Coin) =>
    coin.isDeleted
      ? 0n
      : divide(
          coin.weight,
          sumOf(activeCoins(), ({ weight }) => weight),
        );

  /** Coins that the portfolio already has keep their history. */
  const createCoin = (settings: JsonObject): Coin => {
    const base = String(settings.base);
    const pair = base === quote ? undefined : desk.pairOf(base);
    const existingCoin = coins.find((coin) => coin.base === base);
    const newCoin = { initPrice: pair ? desk.price(pair) : one, initAmount: 0n, cost: 0n };
    return {
      ...newCoin,
      ...existingCoin,
      base,
      pair,
      settings,
      weight: parseRatio(settings.percent),
      isDeleted: false,
    };
  };
  coins = entries.map(createCoin);

  const sell = (coin: Coin, amount: Money, tag?: string) => {
    const trade = desk.trade('sell', amount, priceOf(coin), { pair: coin.pair, tag });
    const saleProfit = trade.value - trade.fee - multiply(coin.cost, amount);
    // Profit of the final sale doesn't count as profit of rebalancing.
    if (tag !== 'close_position') profit += saleProfit;
    desk.recordProfit(saleProfit);
    return trade;
  };
  const buy = (coin: Coin, amount: Money) => {
    const heldAmount = amountOf(coin);
    const trade = desk.trade('buy', amount, priceOf(coin), { pair: coin.pair });
    coin.cost = divide(multiply(coin.cost, heldAmount) + trade.value + trade.fee, heldAmount + amount);
    return trade;
  };
  const amountToSell = (coin: Coin, pair: Pair, excessValue: Money) => {
    const ownedAmount = amountOf(coin);
    if (!coin.isDeleted)
      return minOf(roundDown(divide(excessValue, priceOf(coin)), pair.amountDecimals), ownedAmount);
    // The rest of a removed coin can be too small for an order: see `withdrawRemovedCoins`.
    return valueOf(coin) < minOrderSize(desk.core, quote) ? 0n : ownedAmount;
  };

  return {
    coins: () => coins,
    activeCoins,
    priceOf,
    amountOf,
    /** Amounts and target shares of the coins, without the quote coin. */
    targets: () =>
      activeCoins().flatMap((coin) =>
        coin.pair ? [{ pair: coin.pair, held: amountOf(coin), share: targetShareOf(coin) }] : [],
      ),
    /** Total value that exceeds the one after the last rebalancing by a ratio. */
    valueAfterGrowth: (ratio: number) => multiply(lastTotalValue, one + money(ratio)),

    /**
     * Sells and buys coins until the proportions are right. Keeps `withdrawal` in the quote coin, to be paid out afterwards. Returns
     * the trades.
     */
    rebalance: (withdrawal: Money): BotTrade[] => {
      const totalValue = desk.totalValue() - withdrawal;
      const differences = coins.map((coin) => ({
        coin,
        missingValue: multiply(totalValue, targetShareOf(coin)) - valueOf(coin),
      }));
      const trades: BotTrade[] = [];
      // The sales come first, as they pay for the purchases.
      for (const { coin, missingValue } of differences) {
        if (!coin.pair || missingValue >= 0n) continue;
        const amount = amountToSell(coin, coin.pair, -missingValue);
        if (amount > 0n) trades.push(sell(coin, amount));
      }
      for (const { coin, missingValue } of differences) {
        if (!coin.pair || missingValue <= 0n) continue;
        const spending = minOf(missingValue, desk.botBalance(quote) - withdrawal);
        const amount = affordableAmount(coin.pair, spending, priceOf(coin));
        if (amount > 0n) trades.push(buy(coin, amount));
      }
      lastTotalValue = desk.totalValue();
      lastPrices = new Map(coins.map((coin) => [coin, priceOf(coin)]));
      return trades;
    },
    /** Gives the coins new weights by their price gains: the first of `weights` to the coin with the highest. */
    setWeightsByGain: (weights: readonly Money[]) => {
      const gains = new Map(
        activeCoins().map((coin) => [coin, divide(priceOf(coin), lastPrices.get(coin) || priceOf(coin))]),
      );
      const ranked = activeCoins().toSorted((a, b) => Number((gains.get(b) ?? 0n) - (gains.get(a) ?? 0n)));
      for (const [i, coin] of ranked.entries()) coin.weight = weights[i] || coin.weight;
    },
    /** Restores the weights that the user has set. */
    resetWeights: () => {
      for (const coin of coins) coin.weight = parseRatio(coin.settings.percent);
    },

    /** Call this after the first purchases. */
    saveInitialState: () => {
      for (const coin of coins) [coin.initPrice, coin.initAmount] = [priceOf(coin), amountOf(coin)];
    },
    replaceCoins: (newEntries: readonly JsonObject[]) => {
      const newCoins = newEntries.map((entry) => {
        // Coins that stay keep their slippage limits, which the request omits.
        const { slippage, close_slippage } = coins.find(({ base }) => base === entry.base)?.settings ?? {};
        return createCoin({ slippage, close_slippage, ...entry });
      });
      const removedCoins = coins.filter(({ base }) => !newCoins.some((coin) => coin.base === base));
      coins = [...newCoins, ...removedCoins.map((coin) => ({ ...coin, isDeleted: true }))];
    },
    /** Pays out what is left of removed coins: amounts that are too small to be sold. */
    withdrawRemovedCoins: () => {
      for (const coin of coins)
        if (coin.isDeleted && amountOf(coin)) desk.transfer('investment', 'out', amountOf(coin), coin.base);
    },
    close: ({ isSelling }: { isSelling: boolean }) => {
      finalBalances = {
        quote: desk.botBalance(quote),
        byCoin: new Map(coins.map((coin) => [coin.base, amountOf(coin)])),
      };
      if (!isSelling) return;
      for (const coin of coins)
        if (coin.pair && amountOf(coin))
          coin.closePrice = proceedsPerCoin(sell(coin, amountOf(coin), 'close_position'));
    },

    record: () => ({
      portfolio: coins.map((coin) => {
        const amount = formatMoney(finalBalances?.byCoin.get(coin.base) ?? amountOf(coin));
        return {
          ...coin.settings,
          base: coin.base,
          is_deleted: coin.isDeleted,
          init_price: formatMoney(coin.initPrice),
          init_base_amount: formatMoney(coin.initAmount),
          current_base_amount: amount,
          close_base_amount: finalBalances ? amount : '0',
          close_price: finalBalances ? formatMoney(coin.closePrice ?? priceOf(coin)) : '0',
        };
      }),
      profit: formatMoney(profit),
      current_quote_amount: formatMoney(finalBalances?.quote ?? desk.botBalance(quote)),
      closed_quote_amount: formatMoney(finalBalances?.quote ?? 0n),
    }),
  };
};
export type Portfolio = ReturnType<typeof createPortfolio>;
