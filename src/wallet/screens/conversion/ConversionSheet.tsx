import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ConversionForm, type ConversionProps } from './ConversionForm';

/** Sheet with a conversion, opened by a form that needs another coin. Closes itself before `onConverted`. */
export default function ConversionSheet({ onConverted, ...props }: ConversionProps) {
  return (
    <SheetFrame title={useStr()('swap_title')} keyboardShouldPersistTaps="handled">
      <ConversionForm
        {...props}
        onConverted={(received) => {
          appSheet.dismiss();
          onConverted?.(received);
        }}
      />
    </SheetFrame>
  );
}
