import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { calcGridOrderProfit as calcBotProfit, dependsOnPrices } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useWhileRowVisible } from '@/component/list/rowVisibility';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { usePageVisibility } from '@/network/dependency/holder';
import { botOrders } from './botOrders';
import { priceReader, pricedPairs, type Prices } from './botPrices';
import { renderInNextFrame } from './renderInNextFrame';

const arePricesEqual = (a: Prices, b: Prices) => {
  if (a.size !== b.size) return false;
  for (const [symbol, ticker] of a) if (b.get(symbol) !== ticker) return false;
  return true;
};

const pairsOf = (order: ExchangeOrder | undefined) =>
  order && dependsOnPrices(order) ? pricedPairs(order) : [];

/**
 * Store of one bot with its profit at the latest prices. `read` calculates the profit again only if the bot or one of its prices
 * has changed.
 */
export const botWithProfit = (id: string) => {
  let bot: ExchangeOrder | undefined;
  let readPrices: (() => Prices) | undefined;
  /** Prices of the last calculation. */
  let prices: Prices | undefined;
  let withProfit: ExchangeOrder | undefined;

  const read = (): ExchangeOrder | undefined => {
    const latestBot = botOrders.get(id);
    if (latestBot !== bot) {
      bot = latestBot;
      readPrices = priceReader(pairsOf(bot));
      prices = undefined;
    }
    if (!bot || !readPrices) return undefined;
    const latestPrices = readPrices();
    if (!prices || !arePricesEqual(prices, latestPrices)) {
      prices = latestPrices;
      withProfit = calcBotProfit(bot, latestPrices.get(bot.symbol)?.latest, latestPrices);
    }
    return withProfit;
  };

  const follow = (listener: () => void) => {
    const followPrices = () => getTickerSocket().follow(pairsOf(botOrders.get(id)), listener);
    let unsubscribePrices = followPrices();
    const unsubscribeBot = botOrders.follow(id, () => {
      // Subscribes to the new pairs first, so that the prices of unchanged ones aren't interrupted.
      const unsubscribeOldPrices = unsubscribePrices;
      unsubscribePrices = followPrices();
      unsubscribeOldPrices();
      listener();
    });
    return () => {
      unsubscribePrices();
      unsubscribeBot();
    };
  };
  return { read, follow };
};

/**
 * One bot with its profit. The view is rendered only if it changes, and receives no new prices while its page or its row in a
 * list is invisible.
 */
export const useBotWithProfit = (id: string): ExchangeOrder | undefined => {
  const isPageVisible = usePageVisibility();
  const whileRowVisible = useWhileRowVisible(id);
  const store = useMemo(() => botWithProfit(id), [id]);
  const follow = useCallback(
    (listener: () => void) => {
      const render = () => renderInNextFrame(listener);
      // Changes of the bot itself are rendered even while its row is invisible.
      const unsubscribeBot = botOrders.follow(id, render);
      if (!isPageVisible) return unsubscribeBot;
      const unsubscribePrices = whileRowVisible(() => {
        const unsubscribe = store.follow(render);
        // Prices can have changed while the row was invisible.
        render();
        return unsubscribe;
      });
      return () => {
        unsubscribeBot();
        unsubscribePrices();
      };
    },
    [store, id, isPageVisible, whileRowVisible],
  );
  return useSyncExternalStore(follow, store.read);
};
