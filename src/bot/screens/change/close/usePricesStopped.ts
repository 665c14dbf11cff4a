import { useEffect, useState } from 'react';
import { pricedPairs } from '@/bot/live/botPrices';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

/** Milliseconds after which figures that follow a price may have gone astray. */
const patience = 15_000;

/** Whether no price of a bot's pairs has come for a while. */
export const usePricesStopped = (bot: ExchangeOrder): boolean => {
  const [hasStopped, setStopped] = useState(false);
  const [pairs] = useState(() => pricedPairs(bot));
  useEffect(() => {
    if (!pairs.length) return undefined;
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      setStopped(false);
      clearTimeout(timer);
      timer = setTimeout(() => setStopped(true), patience);
    };
    wait();
    const leave = getTickerSocket().follow(pairs, wait);
    return () => {
      leave();
      clearTimeout(timer);
    };
  }, [pairs]);
  return hasStopped;
};
