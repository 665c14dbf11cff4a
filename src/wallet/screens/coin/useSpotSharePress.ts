import { usePriceText } from '@/base/currency/shownValue';
import type { Numeric } from '@/network/number/SafeDecimal';
import { openPoster } from '@/share/openPoster';
import { coinPoster } from '@/wallet/share/coinPoster';
import { useCostInDollars, useSpotProfitInfo } from '@/wallet/worth/costPrices';

/**
 * Tells others how a coin has done since it was bought, never how much of it there is; nothing while there is nothing to
 * tell.
 */
export const useSpotSharePress = (coin: string, price?: Numeric) => {
  const priceText = usePriceText();
  const costPrice = useCostInDollars(coin === 'USDT' ? undefined : coin);
  const { profitDecimal, ratio } = useSpotProfitInfo({
    curPrice: price,
    costPrice,
    totalAmount: 1,
    quote: 'USD',
  });
  if (!profitDecimal) return undefined;
  return () =>
    openPoster(
      coinPoster(coin, {
        isGain: Number(profitDecimal) >= 0,
        change: ratio,
        average: priceText(costPrice),
        price: priceText(price),
      }),
    );
};
