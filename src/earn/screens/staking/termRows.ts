import { feeText } from '@/earn/products/redemptionFees';
import type { ProductPageConfig } from '@/earn/screens/product/ProductPageConfig';
import { expectedInterest, extraRateOf } from '@/earn/staking/expectedInterest';
import { percentText } from '@/earn/views/percentText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { now } from '@/network/clock/now';

/** Terms of staking products and fixed deposits. Rows without a value are hidden. */
export const termFacts: NonNullable<ProductPageConfig['facts']> = (product, texts) => {
  const { st, num, date } = texts;
  const extra = extraRateOf(product, now());
  return [
    {
      title: st('earn_extra_rate'),
      value:
        extra &&
        st('earn_extra_rate_until', {
          rate: percentText(extra.rate, num),
          date: date(extra.until),
        }),
    },
    { title: st('earn_redeem_fee'), value: feeText(product, texts) },
  ];
};

/** Rows in the form for investing: the expected interest of the entered amount, and the terms. */
export const termRows: NonNullable<ProductPageConfig['investRows']> = (product, amount, texts) => {
  const interest = amount ? expectedInterest(product, amount, now()) : undefined;
  const coin = SymbolDataProvider.getCoinDisplay(product.coin);
  return [
    {
      title: texts.st('earn_expected_interest'),
      value: interest?.greaterThan(0) ? texts.num(interest, { precision: 8, coin }) : undefined,
    },
    ...termFacts(product, texts),
  ];
};
