import { $st } from '@/base/texts/translate';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import type { EarnProduct } from '../../terms';

type Figure = readonly [title: string, value: string];

/** Tells others what a product has brought, line by line. */
export const shareFigures = ({ product_name: product }: EarnProduct, figures: readonly Figure[]) =>
  shareOrCopy(
    [
      $st('fs_arbitrage_detail_title', { product }),
      ...figures.map(([title, value]) => `${title}: ${value}`),
    ].join('\n'),
  );
