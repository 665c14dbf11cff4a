import { useState } from 'react';

/** Whether the price has risen since the previous one, and both prices. The first price is compared with 0. */
export const usePriceChange = (current?: number | null) => {
  const [prices, setPrices] = useState({ isPriceUp: true, lastPrice: 0, currentPrice: 0 });
  const [lastInput, setLastInput] = useState<number | null>();
  if (!Object.is(current, lastInput)) {
    setLastInput(current);
    if (typeof current === 'number') {
      const lastPrice = prices.currentPrice;
      setPrices({ isPriceUp: current >= lastPrice, lastPrice, currentPrice: current });
    }
  }
  return prices;
};
