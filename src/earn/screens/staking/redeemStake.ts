import type { ChangeOutcome } from '@/change/reportOutcome';
import { redeem } from '@/earn/money/redeem';
import type { TransactionResult } from '@/earn/money/runOptionalStep';
import type { Stake } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { reportStaking } from './reportStaking';

interface Redemption {
  tag: StakingModuleTag;
  product: EarnProduct;
  stake: Stake;
  amount: string;
}

/** Redeems an amount from a stake. */
export const redeemStake = ({
  tag,
  product,
  stake,
  amount,
}: Redemption): Promise<ChangeOutcome<TransactionResult>> => {
  // For analytics, whatever the outcome.
  reportStaking(tag, 'redeem', stake.end);
  return redeem({
    tag,
    // The terms and the stake that the user has seen. The change is stopped if the terms have become worse, or the stake has changed.
    displayedProduct: product,
    lines: [{ product, amount }],
    stake,
  });
};
