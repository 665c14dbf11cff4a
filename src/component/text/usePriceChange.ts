import { useState } from 'react';

/** Whether the price has risen since the last one, and both prices. The first one is compared with 0. */
export const usePriceChange = (current?: number) => {
  const [prices, setPrices] = useState({ isPriceUp: true, lastPrice: 0, currentPrice: 0, seen: current });
  const isNew = current !== undefined && (current !== prices.seen || prices.currentPrice === 0);
  if (isNew && current !== prices.currentPrice) {
    const lastPrice = prices.currentPrice;
    setPrices({ isPriceUp: current >= lastPrice, lastPrice, currentPrice: current, seen: current });
  }
  const { isPriceUp, lastPrice, currentPrice } = prices;
  return { isPriceUp, lastPrice, currentPrice };
};
