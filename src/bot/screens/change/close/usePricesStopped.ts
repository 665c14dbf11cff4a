import { useEffect, useState } from 'react';
import type { Subscription } from 'rxjs';
import { arePricesLive } from '@/bot/arePricesLive';
import { latestPrice } from '@/bot/latestPrice';
import { pricedPairs } from '@/bot/live/botPrices';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

/** Milliseconds without a new price after which it is asked for: on a quiet market, it may just not have moved. */
const waitLimit = 15_000;

/** Whether figures that follow the prices of a bot's pairs have gone astray, since nobody tells new ones. */
export const usePricesStopped = (bot: ExchangeOrder): boolean => {
  const [hasStopped, setStopped] = useState(false);
  const [pairs] = useState(() => pricedPairs(bot));
  useEffect(() => {
    if (!pairs.length) return undefined;
    let timer: ReturnType<typeof setTimeout>;
    let asking: Subscription | undefined;
    const stop = () => {
      clearTimeout(timer);
      asking?.unsubscribe();
    };
    const goOn = (isSilent: boolean) => {
      stop();
      setStopped(isSilent);
      timer = setTimeout(look, waitLimit);
    };
    const hear = () => goOn(false);
    const miss = () => goOn(true);
    const look = () => {
      if (pairs.every(latestPrice)) asking = arePricesLive(pairs).subscribe({ next: hear, error: miss });
      else miss();
    };
    hear();
    const leave = getTickerSocket().follow(pairs, hear);
    return () => {
      leave();
      stop();
    };
  }, [pairs]);
  return hasStopped;
};
