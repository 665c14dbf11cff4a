import { useEffect, useMemo } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { botOrders } from '@/bot/live/botOrders';
import { OrderUtils } from '@/bot/read/botSymbols';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

/** The cards have their own listeners. This subscription only keeps the prices coming. */
const ignorePrices = () => {};

/**
 * Subscribes to the prices of all running bots in a list while it is visible. Avoids a new subscription for each card while
 * scrolling.
 */
export const useListPrices = (ids: readonly string[] | undefined) => {
  const isActive = usePageActive();
  const pairs = useMemo(() => {
    const running = (ids ?? []).flatMap((id) => botOrders.get(id) ?? []).filter((bot) => bot.isRunning);
    const byName = new Map(
      running
        .flatMap((bot) => OrderUtils.getPricePairs(bot))
        .map(({ base, quote, market }) => [
          `${base}/${quote}/${market}`,
          { base, quote, market: market || undefined },
        ]),
    );
    return [...byName.values()];
  }, [ids]);
  useEffect(() => (isActive ? getTickerSocket().follow(pairs, ignorePrices) : undefined), [pairs, isActive]);
};
