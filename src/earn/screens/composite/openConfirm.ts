import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { CompositeInvestEntry } from '@/earn/composite/splitAmount';
import type { EarnProduct } from '@/earn/terms';

interface Investment {
  product: EarnProduct;
  split: readonly CompositeInvestEntry[];
  /** Total amount, if the app distributed it. */
  distributedTotal?: string;
}

/** Opens the confirmation of an investment in several parts. */
export const openConfirm = (investment: Investment) =>
  openLazySheet(() => import('./FSACompositeProductInvestConfirmSheet'), investment);
