import type { Translate } from '@/base/texts/translate';
import type { BonusCoupon } from '@/earn/coupons/bonusCoupon';
import type { EarnProduct } from '@/earn/terms';

interface Texts {
  st: Translate;
  /** Active coupons by product. */
  coupons?: ReadonlyMap<string, BonusCoupon>;
}

/** Adds a note to the title if the rate includes a coupon of the user, as the product's past rates don't include any. */
export const titleWithCoupon = (title: string, product: EarnProduct, { st, coupons }: Texts): string => {
  const parts = [product, ...(product.composite_products ?? [])];
  return parts.some(({ product_id }) => coupons?.has(product_id))
    ? st('earn_rate_with_coupon', { rate: title })
    : title;
};

/** Title of the main rate: the next one or that of the last day, as a server setting selects. */
export const arbitrageRateTitle = (product: EarnProduct, isNext: boolean, texts: Texts): string =>
  titleWithCoupon(texts.st(isNext ? 'fsa_order_next_apr' : 'fsa_24_hours_arp'), product, texts);
