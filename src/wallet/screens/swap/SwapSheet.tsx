import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SwapForm, type SwapProps } from './SwapForm';

/** Sheet with a conversion, opened by a form that needs another coin. Closes itself before `onSwapped`. */
export default function SwapSheet({ onSwapped, ...props }: SwapProps) {
  return (
    <SheetFrame title={useStr()('swap_title')} keyboardShouldPersistTaps="handled">
      <SwapForm
        {...props}
        onSwapped={(received) => {
          appSheet.dismiss();
          onSwapped?.(received);
        }}
      />
    </SheetFrame>
  );
}
