import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { calcGridOrderProfit, dependsOnPrices } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useWhileRowVisible } from '@/component/list/rowVisibility';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { usePageVisibility } from '@/network/dependency/holder';
import { botOrders } from './botOrders';
import { priceReader, pricedPairs, type Prices } from './botPrices';

const areSame = (a: Prices, b: Prices) => {
  if (a.size !== b.size) return false;
  for (const [symbol, ticker] of a) if (b.get(symbol) !== ticker) return false;
  return true;
};

const pairsOf = (order: ExchangeOrder | undefined) =>
  order && dependsOnPrices(order) ? pricedPairs(order) : [];

/** A bot with its profit at the latest prices, which is calculated again only if the bot or one of these prices has changed. */
export const botWithProfit = (id: string) => {
  let order: ExchangeOrder | undefined;
  let collect: (() => Prices) | undefined;
  let prices: Prices | undefined;
  let valued: ExchangeOrder | undefined;

  const read = (): ExchangeOrder | undefined => {
    const latest = botOrders.get(id);
    if (latest !== order) {
      order = latest;
      collect = priceReader(pairsOf(order));
      prices = undefined;
    }
    if (!order || !collect) return undefined;
    const now = collect();
    if (!prices || !areSame(prices, now)) {
      prices = now;
      valued = calcGridOrderProfit(order, now.get(order.symbol)?.latest, now);
    }
    return valued;
  };

  const follow = (listener: () => void) => {
    const followPrices = () => getTickerSocket().follow(pairsOf(botOrders.get(id)), listener);
    let leavePrices = followPrices();
    const leaveBot = botOrders.follow(id, () => {
      const leaveOld = leavePrices;
      leavePrices = followPrices();
      leaveOld();
      listener();
    });
    return () => {
      leavePrices();
      leaveBot();
    };
  };
  return { read, follow };
};

const waiting = new Set<() => void>();
const renderNext = () => {
  const [draw] = waiting;
  if (!draw) return;
  waiting.delete(draw);
  if (waiting.size) requestAnimationFrame(renderNext);
  draw();
};

/**
 * Renders one bot per frame: a price update affects all cards in a list, and rendering them at once would block scrolling. A bot
 * that is already waiting isn't added again.
 */
const renderInNextFrame = (draw: () => void) => {
  if (!waiting.size) requestAnimationFrame(renderNext);
  waiting.add(draw);
};

/**
 * One bot with its profit. The view is rendered only if it changes, and receives no new prices while its page or its row in a
 * list is invisible.
 */
export const useBotWithProfit = (id: string): ExchangeOrder | undefined => {
  const isSeen = usePageVisibility();
  const whileRowSeen = useWhileRowVisible(id);
  const bot = useMemo(() => botWithProfit(id), [id]);
  const follow = useCallback(
    (listener: () => void) => {
      const draw = () => renderInNextFrame(listener);
      const leaveBot = botOrders.follow(id, draw);
      if (!isSeen) return leaveBot;
      const leavePrices = whileRowSeen(() => {
        const leave = bot.follow(draw);
        // Prices can have changed while the row was invisible.
        draw();
        return leave;
      });
      return () => {
        leaveBot();
        leavePrices();
      };
    },
    [bot, id, isSeen, whileRowSeen],
  );
  return useSyncExternalStore(follow, bot.read);
};
