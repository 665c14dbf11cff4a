import { useEffect, useState } from 'react';
import type { Subscription } from 'rxjs';
import { pricedPairs } from '@/bot/live/botPrices';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { latestPrice } from '@/market/ticker/latestPrice';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

/** Milliseconds without a new price before it is requested: in a quiet market, it may just not have changed. */
const waitLimit = 15_000;

/** Returns true if the prices of a bot's pairs are no longer updated. */
export const useArePricesStale = (bot: ExchangeOrder): boolean => {
  const [isStale, setStale] = useState(false);
  const [pairs] = useState(() => pricedPairs(bot));
  useEffect(() => {
    if (!pairs.length) return undefined;
    let timer: ReturnType<typeof setTimeout>;
    let priceRequest: Subscription | undefined;
    const stop = () => {
      clearTimeout(timer);
      priceRequest?.unsubscribe();
    };
    const restart = (isSilent: boolean) => {
      stop();
      setStale(isSilent);
      timer = setTimeout(checkPrices, waitLimit);
    };
    const onPrice = () => restart(false);
    const onMissingPrice = () => restart(true);
    const checkPrices = () => {
      // `verifyLivePrices` ignores pairs without a price, so they are checked here.
      if (pairs.every(latestPrice))
        priceRequest = verifyLivePrices(pairs).subscribe({ next: onPrice, error: onMissingPrice });
      else onMissingPrice();
    };
    onPrice();
    const unsubscribeTicker = getTickerSocket().follow(pairs, onPrice);
    return () => {
      unsubscribeTicker();
      stop();
    };
  }, [pairs]);
  return isStale;
};
