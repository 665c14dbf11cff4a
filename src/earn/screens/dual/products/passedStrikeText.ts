import { calcIndexPriceGapDecimal, isStrikePassed } from '@/earn/dual/products/productRules';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import type { useDualTexts } from '@/earn/screens/dual/useDualTexts';

/** Returns "Buys 2% above the market price" if the market has passed the strike price, as users then trade at a loss. */
export const passedStrikeText = (
  product: DualProduct,
  price: string | undefined,
  { st, num }: Pick<ReturnType<typeof useDualTexts>, 'st' | 'num'>,
): string | undefined => {
  // In percent.
  const gap = calcIndexPriceGapDecimal({ latest: price, product });
  if (!gap || !isStrikePassed(product, price)) return undefined;
  const distance = num(gap.abs().div(100), { style: 'percent', precision: 1 });
  return st(product.dual_type === DualCoinType.base ? 'dual_item_sell_below' : 'dual_item_buy_above', {
    away: distance,
  });
};
