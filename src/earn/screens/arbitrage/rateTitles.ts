import type { Translate } from '@/base/texts/translate';
import type { BonusCoupon, EarnProduct } from '@/earn/terms';

interface Texts {
  st: Translate;
  /** The active ones, by product. */
  coupons?: ReadonlyMap<string, BonusCoupon>;
}

/** Says so if a rate includes the user's coupon, as the product's past rates don't. */
export const titleWithCoupon = (title: string, product: EarnProduct, { st, coupons }: Texts): string => {
  const parts = [product, ...(product.composite_products ?? [])];
  return parts.some(({ product_id }) => coupons?.has(product_id))
    ? st('earn_rate_with_coupon', { rate: title })
    : title;
};

/** Title of the large rate: the next one or that of the last day, as the exchange has chosen. */
export const arbitrageRateTitle = (product: EarnProduct, isNext: boolean, texts: Texts): string =>
  titleWithCoupon(texts.st(isNext ? 'fsa_order_next_apr' : 'fsa_24_hours_arp'), product, texts);
