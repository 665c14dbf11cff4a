import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { CompositeInvestEntry } from '@/earn/composite/splitAmount';
import type { EarnProduct } from '@/earn/terms';

interface Investment {
  product: EarnProduct;
  split: readonly CompositeInvestEntry[];
  /** The amount that the app has spread, where it has. */
  spread?: string;
}

/** Shows what goes where before it is sent, the most first. */
export const openConfirm = (investment: Investment) =>
  openLazySheet(
    () => import('./FSACompositeProductInvestConfirmSheet'),
    investment,
    investment.split.length > 5 ? 569 : 541,
  );
