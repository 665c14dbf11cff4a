import { SafeDecimal } from '@/network/number/SafeDecimal';
import { trimTrailingZero } from '@/onchain/amounts';
// Despite its name, the constant is a maximum.
import { MIN_DISPLAY_DECIMALS as maxDecimals } from '@/onchain/records/tokens';

/** Buttons for shares of the balance. */
export type SwapAmountButtonType = 'Quarter' | 'Half' | 'All';

/** ETH that is kept for later fees when all of it is swapped. */
export const gasReserve = '0.005';

/** Number of decimals that can be typed: those of the token, but at most `maxDecimals`. */
export const maxTypedDecimals = (decimals: number | undefined): number =>
  Math.min(decimals ?? maxDecimals, maxDecimals);

const floor = (amount: SafeDecimal, decimals: number): string =>
  trimTrailingZero(amount.toDecimalPlaces(decimals, SafeDecimal.ROUND_FLOOR));

/** Share of a balance, rounded down to the token's decimals. */
export const shareOf = (balance: string, percent: string | number, decimals: number): string =>
  floor(new SafeDecimal(balance).times(percent).div(100), decimals);

/** Maximum amount of ETH for a swap; "0" if fee and reserve exceed the balance. */
export const maxEthOf = (balance: string, fee: string): string => {
  const maxAmount = new SafeDecimal(balance).minus(fee).minus(gasReserve);
  return maxAmount.greaterThan(0) ? floor(maxAmount, maxDecimals) : '0';
};

/**
 * Amount of a quick sale, which has no amount field: 100% includes all digits of the balance. Other shares are rounded down to
 * `decimals`; if these are unknown, to whole tokens.
 */
export const saleAmountOf = (balance: string, percent: string, decimals = 0): string =>
  Number(percent) === 100 ? trimTrailingZero(balance) : shareOf(balance, percent, decimals);
