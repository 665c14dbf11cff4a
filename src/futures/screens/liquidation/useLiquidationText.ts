import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { priceFormat } from '@/market/pair/priceFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Multiple of the latest price above which a liquidation price is meaningless. */
const maxPriceMultiple = 100;

interface Liquidation {
  /** Displayed price. 0 if no price can liquidate the position, undefined while unknown. */
  price?: Numeric;
  latestPrice?: Numeric;
  /** Pass "up" for long positions and "floor" for short ones, so that the price never looks safer than it is. */
  rounding?: 'up' | 'floor';
  /** Appended to the price. */
  coin?: string;
}

/** Formats a liquidation price. Returns "--" while it is unknown, as only a known one can be called safe. */
export const useLiquidationText = (pair: Parameters<typeof priceFormat>[0]) => {
  const st = useStr();
  const num = useNum();
  return ({ price, latestPrice, ...format }: Liquidation): string => {
    if (price === undefined || price === '') return '--';
    const liquidationPrice = new SafeDecimal(price);
    if (liquidationPrice.lessThanOrEqualTo(0)) return st('gf_safe_label');
    if (latestPrice && liquidationPrice.greaterThan(new SafeDecimal(latestPrice).times(maxPriceMultiple)))
      return '--';
    return num(liquidationPrice, { ...priceFormat(pair), ...format });
  };
};
