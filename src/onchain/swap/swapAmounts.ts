import { SafeDecimal } from '@/network/number/SafeDecimal';
import { trimTrailingZero } from '@/onchain/amounts';
import { MIN_DISPLAY_DECIMALS } from '@/onchain/records/tokens';

/** How much of a balance is paid, at one tap. */
export type SwapAmountButtonType = 'Quarter' | 'Half' | 'All';

/** In ETH: stays in the wallet when all of it is swapped, so that something can still be done afterwards. */
export const gasReserve = '0.005';

/** So many decimals can be typed of a token. */
export const typedPlaces = (decimals: number | undefined): number =>
  Math.min(decimals ?? MIN_DISPLAY_DECIMALS, MIN_DISPLAY_DECIMALS);

const floor = (amount: SafeDecimal, decimals: number): string =>
  trimTrailingZero(amount.toDecimalPlaces(decimals, SafeDecimal.ROUND_FLOOR));

/** A part of a balance, as fine as the token can be divided. */
export const shareOf = (balance: string, percent: string | number, decimals: number): string =>
  floor(new SafeDecimal(balance).times(percent).div(100), decimals);

/** All of a token that is no ETH. */
export const wholeOf = (balance: string): string => floor(new SafeDecimal(balance), MIN_DISPLAY_DECIMALS);

/** What can be swapped of a balance of ETH; "0" where fee and reserve need all of it. */
export const mostEthOf = (balance: string, fee: string): string => {
  const most = new SafeDecimal(balance).minus(fee).minus(gasReserve);
  return most.greaterThan(0) ? floor(most, MIN_DISPLAY_DECIMALS) : '0';
};

/** What a quick sale takes of a balance. All of it is all of it, to the last digit. */
export const soldOf = (balance: string, percent: string, decimals = 0): string =>
  Number(percent) === 100 ? trimTrailingZero(balance) : shareOf(balance, percent, decimals);
