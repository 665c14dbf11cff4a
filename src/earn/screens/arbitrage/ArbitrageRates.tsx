import { useTranslators } from '@/base/texts/numbers';
import { FigureGrid } from '@/component/list/FigureGrid';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { couponsInUse } from '../../coupons/couponList';
import { calcFsaApr } from '../../coupons/ownRate';
import { percentText } from '../../views/percentText';
import type { ProductProps } from '../product/ProductFace';

const fraction = (rate: string | undefined) => rate && new SafeDecimal(rate).div(100);

/** What an arbitrage product has brought over longer times, and what is expected next. */
export const ArbitrageRates = ({ tag, product }: ProductProps) => {
  const { $st, $num } = useTranslators();
  const { data: coupons } = useQuery(couponsInUse(tag));
  const { public_lending_apr: past, product_funding_rate: funding } = product;
  const percent = (rate: Numeric | undefined) => percentText(rate, $num);
  return (
    <FigureGrid
      figures={[
        { title: $st('earn_rate_week'), value: percent(fraction(past?.seven_day_apr)) },
        { title: $st('earn_rate_month'), value: percent(fraction(past?.thirty_day_apr)) },
        { title: $st('earn_rate_next'), value: percent(funding && calcFsaApr(product, coupons)) },
      ]}
    />
  );
};
