import { navigate } from '@/base/route/navigation';
import { StakingModuleTag } from '../../terms';

/** Each kind of product has an address of its own; one page stands behind all. */
export const productPages = {
  FMDetailPage: StakingModuleTag.fmFlexible,
  FMStakingDetailPage: StakingModuleTag.staking,
  FSArbitrageV2Deposit: StakingModuleTag.fsArbitrageV2,
  BitfinexDepositPage: StakingModuleTag.fixedDeposit,
} as const satisfies Record<string, StakingModuleTag>;
export type ProductPageName = keyof typeof productPages;

declare module '@/base/route/params' {
  interface RouteParams {
    FMDetailPage: { productId: string };
    FMStakingDetailPage: { productId: string };
    FSArbitrageV2Deposit: { productId: string };
    BitfinexDepositPage: { productId: string };
  }
}

const names = Object.keys(productPages) as ProductPageName[];

export const openProduct = (tag: StakingModuleTag, productId: string) => {
  const name = names.find((page) => productPages[page] === tag);
  if (name) navigate(name, { productId });
};
