import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { calcGridOrderProfit, isPriced } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useWhileRowSeen } from '@/component/list/seenRows';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { useIsSeen } from '@/network/dependency/holder';
import { botOrders } from './botOrders';
import { priceReader, pricedPairs, type Prices } from './botPrices';

const areSame = (a: Prices, b: Prices) => {
  if (a.size !== b.size) return false;
  for (const [symbol, ticker] of a) if (b.get(symbol) !== ticker) return false;
  return true;
};

const pairsOf = (order: ExchangeOrder | undefined) => (order && isPriced(order) ? pricedPairs(order) : []);

/** A bot as it stands at the latest prices: worked out anew when it or the price of one of its own pairs has changed. */
export const valuedBot = (id: string) => {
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
const drawNext = () => {
  const [draw] = waiting;
  if (!draw) return;
  waiting.delete(draw);
  if (waiting.size) requestAnimationFrame(drawNext);
  draw();
};

/**
 * Bots take turns, one a frame: a push of prices changes all that a list shows, and to draw them in one go would hold up its
 * scrolling. A bot whose pairs have several new prices is drawn once.
 */
const inTurn = (draw: () => void) => {
  if (!waiting.size) requestAnimationFrame(drawNext);
  waiting.add(draw);
};

/**
 * One bot with its profit; the view is drawn again only when that changes. Prices move nothing that nobody sees: no other
 * page, and no row of a list that rushes by or is kept for later use.
 */
export const useValuedBot = (id: string): ExchangeOrder | undefined => {
  const isSeen = useIsSeen();
  const whileRowSeen = useWhileRowSeen(id);
  const bot = useMemo(() => valuedBot(id), [id]);
  const follow = useCallback(
    (listener: () => void) => {
      const draw = () => inTurn(listener);
      const leaveBot = botOrders.follow(id, draw);
      if (!isSeen) return leaveBot;
      const leavePrices = whileRowSeen(() => {
        const leave = bot.follow(draw);
        // They may have changed before.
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
