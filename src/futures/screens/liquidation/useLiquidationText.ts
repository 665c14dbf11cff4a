import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { priceFormat } from '@/market/pair/priceFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Beyond so many times the latest price, a liquidation price tells nothing. */
const outOfSight = 100;

interface Liquidation {
  /** As users see it: 0 where no price can liquidate the position, nothing while that isn't known. */
  price?: Numeric;
  latestPrice?: Numeric;
  rounding?: 'up' | 'floor';
  /** Stands behind it. */
  coin?: string;
}

/** Where a position is liquidated. That there is no such price is said only where it is known. */
export const useLiquidationText = (pair: Parameters<typeof priceFormat>[0]) => {
  const st = useStr();
  const num = useNum();
  return ({ price, latestPrice, ...format }: Liquidation): string => {
    if (price === undefined || price === '') return '--';
    const known = new SafeDecimal(price);
    if (known.lessThanOrEqualTo(0)) return st('gf_safe_label');
    if (latestPrice && known.greaterThan(new SafeDecimal(latestPrice).times(outOfSight))) return '--';
    return num(known, { ...priceFormat(pair), ...format });
  };
};
