import { useNum } from '@/base/texts/numbers';
import { useTicker } from '@/market/ticker/useTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Trade {
  base: string;
  quote: string;
  /** The price at which it was filled. */
  average?: number;
  filled: number;
}

/** How the price has moved since an order was filled; nothing for one that was not. */
export const useSpotChangeInfo = ({ base, quote, average, filled }: Trade, isActive = false) => {
  const num = useNum();
  const latest = useTicker({ base, quote, isActive, onlyOnce: true })?.latest;
  if (!(filled > 0)) return undefined;
  if (!latest || !average) return { changeRate: '--', color: 'normal' } as const;
  // Rounded as it is shown: "0.00%" must not stand there in the colour of a fall.
  const rate = new SafeDecimal(latest).minus(average).div(average).toDecimalPlaces(4);
  return {
    changeRate: num(rate, { style: 'percent', precision: 2, pad: true, sign: 'always' }),
    color: rate.lessThan(0) ? 'decrease' : 'increase',
  } as const;
};
