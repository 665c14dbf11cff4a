import { useState } from 'react';
import { conversionTolerance, isNearPrice } from '@/change/priceMoves';
import { useDerivedFromPrice } from '@/market/ticker/latestPrice';

/**
 * Approximate price of a pair, for estimates that the user confirms. It only changes when the market moves noticeably, so that
 * the form neither renders nor sends requests with each price. Empty while loading.
 */
export const useApproximatePrice = (pair: { base: string; quote: string }): string => {
  const [lastPrice, setLastPrice] = useState('');
  const approximatePrice = useDerivedFromPrice(pair, (price = '') => {
    if (!price || !lastPrice) return price;
    return isNearPrice(price, lastPrice, conversionTolerance) ? lastPrice : price;
  });
  if (approximatePrice !== lastPrice) setLastPrice(approximatePrice);
  return approximatePrice;
};
