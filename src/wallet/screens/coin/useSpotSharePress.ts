import { usePriceText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useCoinOverViewData, useSpotProfitInfo } from '../../journal/costPrices';

/**
 * Tells others how a coin has done since it was bought, never how much of it there is; nothing while there is nothing to
 * tell.
 */
export const useSpotSharePress = (coin: string, price?: Numeric) => {
  const st = useStr();
  const priceText = usePriceText();
  const [, costPrice] = useCoinOverViewData(coin === 'USDT' ? undefined : coin);
  const { profitDecimal, ratio } = useSpotProfitInfo({ curPrice: price, costPrice, quote: 'USDT' });
  if (!profitDecimal) return undefined;
  const text = st('coin_share_text', {
    coin: SymbolDataProvider.getCoinDisplay(coin),
    change: ratio,
    average: priceText(costPrice),
    price: priceText(price),
  });
  return () => shareOrCopy(text);
};
