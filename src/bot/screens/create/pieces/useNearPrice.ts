import { useState } from 'react';
import { useAtPrice } from '@/bot/latestPrice';
import { conversionSlack, isNearPrice } from '@/change/priceMoves';

/**
 * A price of a pair that is about the present one, for estimates that a yes is held to: the form isn't drawn again, and asks
 * nothing anew, until the market has gone on from it. Empty while there is none.
 */
export const useNearPrice = (pair: { base: string; quote: string }): string => {
  const [last, setLast] = useState('');
  const near = useAtPrice(pair, (price = '') =>
    price && last && isNearPrice(price, last, conversionSlack) ? last : price,
  );
  if (near !== last) setLast(near);
  return near;
};
