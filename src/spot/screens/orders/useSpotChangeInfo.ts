import { useNum } from '@/base/texts/numbers';
import { useTicker } from '@/market/ticker/useTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Trade {
  base: string;
  quote: string;
  /** Average price of the fills. */
  average?: number;
  filled: number;
}

/**
 * Price change since an order was filled, as a text with its color. Uses the first price that arrives while `isActive`, and isn't
 * updated afterwards. `undefined` if nothing was filled.
 */
export const useSpotChangeInfo = ({ base, quote, average, filled }: Trade, isActive = false) => {
  const num = useNum();
  const latest = useTicker({ base, quote, isActive, onlyOnce: true })?.latest;
  if (!(filled > 0)) return undefined;
  if (!latest || !average) return { changeRate: '--', color: 'normal' } as const;
  // Rounded like the text, so that "0.00%" isn't shown in the color of a loss.
  const rate = new SafeDecimal(latest).minus(average).div(average).toDecimalPlaces(4);
  return {
    changeRate: num(rate, { style: 'percent', precision: 2, pad: true, sign: 'always' }),
    color: rate.lessThan(0) ? 'decrease' : 'increase',
  } as const;
};
