import { $st } from '@/base/texts/translate';
import { baseOf } from '@/earn/products/attributes';
import type { EarnProduct } from '@/earn/terms';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { PosterData, PosterRow } from '@/share/poster';

/**
 * Poster for the profit or rate of an arbitrage product. `main` contains it as text. The sign of `profit` selects the color and, for
 * a profit that was made, the tag.
 */
export const arbitragePoster = (
  product: Pick<EarnProduct, 'product_name' | 'coin'>,
  profit: Numeric | undefined,
  main: Omit<NonNullable<PosterData['main']>, 'tone'>,
  rows: readonly PosterRow[],
  isExpected = false,
): PosterData => {
  const title = $st('fs_arbitrage_detail_title', { product: product.product_name });
  const knownProfit = Number(profit ?? Number.NaN);
  const isLoss = knownProfit < 0;
  const lines = [{ title: main.label, value: main.value }, ...rows];
  return {
    title,
    coin: baseOf(product) ?? product.coin,
    tags:
      isExpected || !knownProfit
        ? []
        : [$st(isLoss ? 'share_spot_coin_decrease' : 'share_spot_coin_increase')],
    main: { ...main, tone: isLoss ? 'fall' : 'rise' },
    rows,
    text: [title, ...lines.map((line) => `${line.title}: ${line.value}`)].join('\n'),
  };
};
