import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { ConversionFormProps } from '@/wallet/conversion/conversion';

/** Opens the conversion between the coins of a pair. */
export const showConversionSheet = (props: ConversionFormProps): void =>
  appSheet.push({
    content: lazySheet(() => import('@/wallet/screens/conversion/ConversionSheet'), {
      ...props,
      // If the balance is empty, the form offers to convert another coin first.
      openConversion: showConversionSheet,
    }),
  });
