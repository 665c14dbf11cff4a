import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { SwapFormProps } from '@/wallet/swap/conversion';

/** Turns one coin of a pair into the other one. */
export const showSwapSheet = (props: SwapFormProps): void =>
  appSheet.push({
    snapPoints: [520],
    content: lazySheet(() => import('@/wallet/screens/swap/SwapSheet'), {
      ...props,
      exchange: showSwapSheet,
    }),
  });
