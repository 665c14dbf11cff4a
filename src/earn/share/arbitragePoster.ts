import { $st } from '@/base/texts/translate';
import type { PosterData, PosterRow } from '@/share/poster';
import { baseOf } from '../products/attributes';
import type { EarnProduct } from '../terms';

/** What a product has brought, or pays. */
export const arbitragePoster = (
  earned: Pick<EarnProduct, 'product_name' | 'coin'>,
  main: NonNullable<PosterData['main']>,
  rows: readonly PosterRow[],
): PosterData => {
  const title = $st('fs_arbitrage_detail_title', { product: earned.product_name });
  const lines = [{ title: main.label, value: main.value }, ...rows];
  return {
    title,
    coin: baseOf(earned) ?? earned.coin,
    main,
    rows,
    text: [title, ...lines.map((line) => `${line.title}: ${line.value}`)].join('\n'),
  };
};
