import type { EarnProduct } from '@/earn/terms';

/** What sets a product apart, as it stands in its `attributes`. */
export const FSAProductAttrbutes = {
  autoRebalancing: 'autoRebalancing',
  newUser: 'newUser',
  vip: 'vip',
} as const;

/** By whom products are seen that the list of all is to hold: everybody's, and portfolios. */
export const FSA_COMPOSITE_PARAM_VISIBILITYS: readonly string[] = ['public', 'composite'];

type Attributes = EarnProduct['attributes'];

/** Moves its money by itself to where it earns most. */
export const isProductAutoRebalancing = (attributes: Attributes): boolean =>
  attributes?.includes(FSAProductAttrbutes.autoRebalancing) ?? false;

export const isProductNewUser = (attributes: Attributes): boolean =>
  attributes?.includes(FSAProductAttrbutes.newUser) ?? false;

/** For members of a VIP level alone. */
export const isFsaVipProduct = ({ attributes }: EarnProduct): boolean =>
  attributes?.includes(FSAProductAttrbutes.vip) ?? false;

/** Made of other products, over which the money is spread. */
export const isFsaCompositeProduct = ({ composite_products }: EarnProduct): boolean =>
  Boolean(composite_products?.length);

/** Pays staking rewards beside funding fees. Of its parts, each is told with the whole. */
export const isProductCompositeAndIncludeStakingRewards = (product?: EarnProduct): boolean =>
  product?.include_additional_staking_reward === true && !product.parent_composite_group_id;

/** The coin that an arbitrage product holds and sells: products are named for their pair, as "BTC/USDT". */
export const baseOf = ({ product_name }: Pick<EarnProduct, 'product_name'>): string | undefined =>
  /^(\w+)\/\w+/.exec(product_name)?.[1];
