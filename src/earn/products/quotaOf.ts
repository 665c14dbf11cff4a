import type { EarnPart, ProductQuota, StakingModuleTag } from '@/earn/terms';
import { earnKinds } from './earnKinds';

/** The user's remaining quota for a product. Parts can contain their own; see `withoutQuota` for products without any. */
export const quotaOf = (
  tag: StakingModuleTag,
  product: EarnPart,
  quotas: ReadonlyMap<string, ProductQuota>,
): Partial<ProductQuota> => {
  const { withoutQuota } = earnKinds[tag];
  const { product_id, user_quota = withoutQuota, product_quota = withoutQuota } = product;
  const quota = quotas.get(product_id);
  /** The part's own quota has priority, unless it is 0. */
  const select = (own: string | undefined, general: string | undefined) =>
    Number(own) || !quota ? own : general;
  return {
    product_id,
    user_quota_available: select(user_quota, quota?.user_quota_available),
    product_quota_available: select(product_quota, quota?.product_quota_available),
  };
};
