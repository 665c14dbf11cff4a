import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { SwapFormProps } from '@/wallet/swap/conversion';

/** Opens the conversion between the coins of a pair. */
export const showSwapSheet = (props: SwapFormProps): void =>
  appSheet.push({
    content: lazySheet(() => import('@/wallet/screens/swap/SwapSheet'), {
      ...props,
      // If the balance is empty, the form offers to convert another coin first.
      exchange: showSwapSheet,
    }),
  });
