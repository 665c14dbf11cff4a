import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ParamsList } from '@/component/row/ParamsList';
import { activeCoupons } from '@/earn/coupons/couponList';
import { calcFsaApr } from '@/earn/coupons/userRateOf';
import type { ProductProps } from '@/earn/screens/product/ProductPageConfig';
import { percentText } from '@/earn/views/percentText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { titleWithCoupon } from './rateTitles';

/** The server sends average rates as percentages, but other rates as fractions. */
const toFraction = (rate: string | undefined) => rate && new SafeDecimal(rate).div(100);

/** Average rates of the last week and month, and the expected rate until the next profit. */
export const ArbitrageRates = ({ tag, product, userProduct }: ProductProps) => {
  const st = useStr();
  const num = useNum();
  const { data: coupons } = useQuery(activeCoupons(tag));
  const { public_lending_apr: averageRates, product_funding_rate: funding } = product;
  const percent = (rate: Numeric | undefined) => percentText(rate, num);
  return (
    <ParamsList
      data={[
        { title: st('earn_rate_week'), value: percent(toFraction(averageRates?.seven_day_apr)) },
        { title: st('earn_rate_month'), value: percent(toFraction(averageRates?.thirty_day_apr)) },
        {
          title: titleWithCoupon(st('earn_rate_next'), product, { st, coupons }),
          // Without funding data, the expected rate is unknown.
          value: percent(funding && calcFsaApr(product, coupons, userProduct.holding?.amount)),
        },
      ]}
    />
  );
};
