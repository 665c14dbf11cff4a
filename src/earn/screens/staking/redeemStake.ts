import { mayHaveSucceeded } from '@/change/reportOutcome';
import { redeem } from '@/earn/money/redeem';
import type { Stake } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { reportStaking } from './reportStaking';

interface Redemption {
  tag: StakingModuleTag;
  product: EarnProduct;
  stake: Stake;
  amount: string;
}

/** Takes money out of one stake, and tells whether it is on its way, or may be. */
export const redeemStake = async ({ tag, product, stake, amount }: Redemption): Promise<boolean> => {
  reportStaking(tag, 'redeem', stake.end);
  const end = await redeem({ tag, seen: product, lines: [{ product, amount }], txid: stake.txid });
  return mayHaveSucceeded(end);
};
