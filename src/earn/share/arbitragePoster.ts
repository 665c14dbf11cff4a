import { $st } from '@/base/texts/translate';
import { baseOf } from '@/earn/products/attributes';
import type { EarnProduct } from '@/earn/terms';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { PosterData, PosterRow } from '@/share/poster';

/**
 * Picture with which users share the profit or rate of an arbitrage product. `main` is the large figure. `profit` isn't shown
 * itself: it only determines the color of that figure, and the tag "In profit" or "At a loss". `isExpected`: the profit isn't made
 * yet, so there is no tag.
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
  const isGain = knownProfit > 0;
  const hasTag = !isExpected && (isGain || isLoss);
  const lines = [{ title: main.label, value: main.value }, ...rows];
  return {
    title,
    coin: baseOf(product) ?? product.coin,
    tags: hasTag ? [$st(isLoss ? 'share_spot_coin_decrease' : 'share_spot_coin_increase')] : [],
    main: { ...main, tone: isLoss ? 'fall' : 'rise' },
    rows,
    text: [title, ...lines.map((line) => `${line.title}: ${line.value}`)].join('\n'),
  };
};
