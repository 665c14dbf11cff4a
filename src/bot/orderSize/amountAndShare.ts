import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// An amount can be typed, or drawn with a slider as a share of the balance. Whichever moved last leads; the other one
// follows. A new price or balance moves the slider, and leaves what was typed alone.

export interface Balance {
  balance: Numeric;
  /** What one unit of the amount takes of the balance: the price of a coin that is bought, 1 of one that is sold. */
  cost?: Numeric;
}

/** From 0 to 1. */
export const shareOfAmount = (text: string, { balance, cost = 1 }: Balance): number => {
  const owned = new SafeDecimal(balance);
  if (!owned.greaterThan(0)) return 0;
  return SafeDecimal.min(1, new SafeDecimal(text).times(cost).div(owned)).toNumber();
};

/** Empty where there is nothing to share out. */
export const amountOfShare = (share: number, { balance, cost = 1 }: Balance, decimals: number): string => {
  const each = new SafeDecimal(cost);
  if (!each.greaterThan(0)) return '';
  const text = NumberCommonUtils.effectiveDecimal(new SafeDecimal(balance).times(share).div(each), decimals);
  return text === '0' ? '' : text;
};
