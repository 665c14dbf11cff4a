import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { calcGridOrderProfit as calcBotProfit, dependsOnPrices } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useWhileRowVisible } from '@/component/list/rowVisibility';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { usePageVisibility } from '@/network/dependency/holder';
import { botOrders } from './botOrders';
import { priceReader, pricedPairs, type Prices } from './botPrices';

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
  let order: ExchangeOrder | undefined;
  let readPrices: (() => Prices) | undefined;
  let prices: Prices | undefined;
  let result: ExchangeOrder | undefined;

  const read = (): ExchangeOrder | undefined => {
    const latest = botOrders.get(id);
    if (latest !== order) {
      order = latest;
      readPrices = priceReader(pairsOf(order));
      prices = undefined;
    }
    if (!order || !readPrices) return undefined;
    const latestPrices = readPrices();
    if (!prices || !arePricesEqual(prices, latestPrices)) {
      prices = latestPrices;
      result = calcBotProfit(order, latestPrices.get(order.symbol)?.latest, latestPrices);
    }
    return result;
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

const renderQueue = new Set<() => void>();
const renderNext = () => {
  const [render] = renderQueue;
  if (!render) return;
  renderQueue.delete(render);
  if (renderQueue.size) requestAnimationFrame(renderNext);
  render();
};

/**
 * Renders one bot per frame: a price update affects all cards in a list, and rendering them at once would block scrolling. A bot
 * that is already waiting isn't added again.
 */
const renderInNextFrame = (render: () => void) => {
  if (!renderQueue.size) requestAnimationFrame(renderNext);
  renderQueue.add(render);
};

/**
 * One bot with its profit. The view is rendered only if it changes, and receives no new prices while its page or its row in a
 * list is invisible.
 */
export const useBotWithProfit = (id: string): ExchangeOrder | undefined => {
  const isPageVisible = usePageVisibility();
  const whileRowVisible = useWhileRowVisible(id);
  const bot = useMemo(() => botWithProfit(id), [id]);
  const follow = useCallback(
    (listener: () => void) => {
      const render = () => renderInNextFrame(listener);
      // Changes of the bot itself are rendered even while its row is invisible.
      const unsubscribeBot = botOrders.follow(id, render);
      if (!isPageVisible) return unsubscribeBot;
      const unsubscribePrices = whileRowVisible(() => {
        const unsubscribe = bot.follow(render);
        // Prices can have changed while the row was invisible.
        render();
        return unsubscribe;
      });
      return () => {
        unsubscribeBot();
        unsubscribePrices();
      };
    },
    [bot, id, isPageVisible, whileRowVisible],
  );
  return useSyncExternalStore(follow, bot.read);
};
