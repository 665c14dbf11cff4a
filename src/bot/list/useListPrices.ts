import { useEffect, useMemo } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { botOrders } from '@/bot/live/botOrders';
import { OrderUtils } from '@/bot/read/botSymbols';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

const nobody = () => {};

/**
 * Keeps the prices of a list's running bots coming while the list is shown. Cards come and go as it scrolls: the servers
 * need not hear of each.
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
  useEffect(() => (isActive ? getTickerSocket().follow(pairs, nobody) : undefined), [pairs, isActive]);
};
