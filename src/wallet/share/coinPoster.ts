import { $st } from '@/base/texts/translate';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { PosterData } from '@/share/poster';

interface CoinPerformance {
  isGain: boolean;
  /** Formatted: "+12.5%". */
  change: string;
  /** Formatted average purchase price. */
  average: string;
  /** Formatted market price. */
  price: string;
}
/** Poster about the performance of a coin since its purchase, without the user's balance. */
export const coinPoster = (coin: string, { isGain, change, average, price }: CoinPerformance): PosterData => {
  const name = SymbolDataProvider.getCoinDisplay(coin);
  return {
    title: name,
    coin,
    main: { label: $st('word_profit'), value: change, tone: isGain ? 'rise' : 'fall' },
    rows: [
      { title: $st('spot_coin_average_price'), value: average },
      { title: $st('word_price'), value: price },
    ],
    text: $st('coin_share_text', { coin: name, change, average, price }),
  };
};
