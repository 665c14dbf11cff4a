import { StakingModuleTag } from '@/earn/terms';
import { sendStakingChange } from './stakingService';

// Requests that move money. Call them through `earn/money`, which prevents duplicates: the server books each `unique_id` once. It
// is part of the body, and also identifies the request, as the last argument of `sendStakingChange`.

const { staking, fsArbitrageV2 } = StakingModuleTag;

interface StakeOrder {
  coin: string;
  product_id: string;
  amount: string;
  unique_id: string;
  /** Whether the money is locked for another term at the end of each one. */
  repeat: boolean;
}
interface Stake extends StakeOrder {
  module_tag?: StakingModuleTag;
}
export const doStake = ({ module_tag = staking, ...order }: Stake) =>
  sendStakingChange('/stake', module_tag, order, order.unique_id);

interface StakeBatch {
  module_tag?: StakingModuleTag;
  unique_id: string;
  orders: readonly StakeOrder[];
}
export const doStakeBatch = ({ module_tag = staking, ...batch }: StakeBatch) =>
  sendStakingChange('/stake_batch', module_tag, batch, batch.unique_id);

interface Redemption {
  module_tag?: StakingModuleTag;
  coin: string;
  product_id: string;
  amount: string;
  unique_id: string;
  /** Id of the stake to redeem, for products with a term. */
  unstake_id?: string;
}
export const doRedeem = ({ module_tag = staking, ...redemption }: Redemption) =>
  sendStakingChange('/unstake', module_tag, redemption, redemption.unique_id);

interface RedeemBatch {
  module_tag?: StakingModuleTag;
  unique_id: string;
  unstake_requests: readonly { product_id: string; amount: string }[];
}
/** Redeems several products, or parts of a portfolio, at once. Only arbitrage products have portfolios, hence the default. */
export const doRedeemBatch = ({ module_tag = fsArbitrageV2, ...batch }: RedeemBatch) =>
  sendStakingChange('/unstake_batch', module_tag, batch, batch.unique_id);

interface StakeSettings {
  module_tag?: StakingModuleTag;
  /** Id of the stake. */
  txid: string;
  unique_id: string;
  /** Renews the stake at the end of its term. */
  repeat: boolean;
}
export const updateStake = ({ module_tag = staking, txid, ...settings }: StakeSettings) =>
  sendStakingChange(`/stake/${encodeURIComponent(txid)}`, module_tag, settings, settings.unique_id);

export const claimProfitAll = (productId: string, uniqueId: string, moduleTag: StakingModuleTag = staking) =>
  sendStakingChange(
    '/claim_all_profits',
    moduleTag,
    { product_id: productId, unique_id: uniqueId },
    uniqueId,
  );

export const batchClaimProfitAll = (
  productIds: readonly string[],
  uniqueId: string,
  moduleTag: StakingModuleTag = staking,
) =>
  sendStakingChange(
    '/claim_all_profits_batch',
    moduleTag,
    { product_ids: productIds, unique_id: uniqueId },
    uniqueId,
  );
