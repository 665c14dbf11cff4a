import { usePriceText } from '@/base/currency/shownValue';
import type { Numeric } from '@/network/number/SafeDecimal';
import { openPoster } from '@/share/openPoster';
import { coinPoster } from '@/wallet/share/coinPoster';
import { useCostInDollars } from '@/wallet/worth/costPrices';
import { useSpotProfitInfo } from '@/wallet/worth/spotProfit';

/**
 * Returns a function that shares the performance of a coin since its purchase, without the user's balance. `undefined` while
 * there is no profit or loss to share.
 */
export const useSpotSharePress = (coin: string, price?: Numeric) => {
  const priceText = usePriceText();
  // USDT has no cost price, and so nothing to share.
  const costPrice = useCostInDollars(coin === 'USDT' ? undefined : coin);
  const { profitDecimal, ratio } = useSpotProfitInfo({
    curPrice: price,
    costPrice,
    // The ratio is the same for any amount.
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
