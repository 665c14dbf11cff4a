import { $st } from '@/base/texts/translate';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { PosterData } from '@/share/poster';

interface Told {
  isGain: boolean;
  /** "+12.5%" */
  change: string;
  average: string;
  price: string;
}

/** How a coin has done since it was bought, never how much of it there is. */
export const coinPoster = (coin: string, { isGain, change, average, price }: Told): PosterData => {
  const name = SymbolDataProvider.getCoinDisplay(coin);
  return {
    title: name,
    coin,
    main: { label: $st('coin_poster_gain'), value: change, tone: isGain ? 'rise' : 'fall' },
    rows: [
      { title: $st('spot_coin_average_price'), value: average },
      { title: $st('word_price'), value: price },
    ],
    text: $st('coin_share_text', { coin: name, change, average, price }),
  };
};
