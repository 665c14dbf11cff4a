import type { EarnPart, ProductQuota, StakingModuleTag } from '@/earn/terms';
import { earnKinds } from './earnKinds';

/** The user's remaining quota for a product. Parts can contain their own; see `defaultQuota` for products without any. */
export const quotaOf = (
  tag: StakingModuleTag,
  product: EarnPart,
  quotas: ReadonlyMap<string, ProductQuota>,
): Partial<ProductQuota> => {
  const { defaultQuota } = earnKinds[tag];
  const { product_id, user_quota = defaultQuota, product_quota = defaultQuota } = product;
  const quota = quotas.get(product_id);
  /** The part's own quota has priority, unless it is 0. */
  const select = (quotaOfPart: string | undefined, reportedQuota: string | undefined) =>
    Number(quotaOfPart) || !quota ? quotaOfPart : reportedQuota;
  return {
    product_id,
    user_quota_available: select(user_quota, quota?.user_quota_available),
    product_quota_available: select(product_quota, quota?.product_quota_available),
  };
};
