import type { EarnPart, ProductQuota, StakingModuleTag } from '@/earn/terms';
import { earnKinds } from './earnKinds';

/**
 * What a product still takes from the user. Without quotas only its own limits hold, unless its kind is sold out then; parts can
 * bring theirs.
 */
export const quotaOf = (
  tag: StakingModuleTag,
  product: EarnPart,
  quotas: ReadonlyMap<string, ProductQuota>,
): Partial<ProductQuota> => {
  const { withoutQuota } = earnKinds[tag];
  const { product_id, user_quota = withoutQuota, product_quota = withoutQuota } = product;
  const told = quotas.get(product_id);
  /** What a part brings itself holds, unless that is nothing. */
  const hold = (own: string | undefined, general: string | undefined) =>
    Number(own) || !told ? own : general;
  return {
    product_id,
    user_quota_available: hold(user_quota, told?.user_quota_available),
    product_quota_available: hold(product_quota, told?.product_quota_available),
  };
};
