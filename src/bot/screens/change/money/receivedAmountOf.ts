import type { WithdrawableProfit } from '@/bot/change/money/fundRequests';
import { withdrawalAmount } from '@/bot/change/money/withdrawableProfit';
import { splitLockedProfit } from '@/bot/profit/lockedProfit';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Amount that the user receives of a withdrawn profit.
 *
 * - `isLocked`: a locked grid, whose coins can't be withdrawn before a set date, gives fixed shares to charity and the exchange.
 * - `isCopy`: the bot copies that of a leader, who gets a share. `NaN` while this share is unknown.
 */
export const receivedAmountOf = (
  { maxAmount, shareRatio }: Pick<WithdrawableProfit, 'maxAmount' | 'shareRatio'>,
  { isLocked = false, isCopy = false } = {},
): string => {
  if (isLocked) return withdrawalAmount(splitLockedProfit(maxAmount).user);
  // `shareRatio` is the text of a fraction, such as "0.1" for 10%. It is empty if unknown, and for bots that aren't copies.
  const leaderShare = shareRatio || (isCopy ? Number.NaN : 0);
  return withdrawalAmount(new SafeDecimal(1).minus(leaderShare).times(maxAmount));
};
