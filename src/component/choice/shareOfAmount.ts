import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** The shares that are offered at one tap. */
export const quarters = [0.25, 0.5, 0.75, 1] as const;

/**
 * Which part of the most an amount is. `partOf` gives what an order takes of a part: a quarter that was cut to its decimals is
 * still that quarter.
 */
export const shareOfAmount = (
  amount: string,
  most: Numeric,
  partOf: (part: number) => SafeDecimal,
): number => {
  const typed = new SafeDecimal(amount);
  if (!typed.greaterThan(0) || !new SafeDecimal(most).greaterThan(0)) return 0;
  const taken = quarters.find((part) => partOf(part).equals(typed));
  return taken ?? SafeDecimal.min(1, typed.div(most)).toNumber();
};
