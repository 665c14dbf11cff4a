import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { TransferFormProps } from '@/wallet/transfer/transfer';
import { TransferForm } from './TransferForm';

/** Transfer above a page that needs the coins. */
export default function TransferSheet({ onTransferred, ...props }: TransferFormProps) {
  return (
    <SheetFrame title={useStr()('transfer_title')} keyboardShouldPersistTaps="handled">
      <TransferForm
        {...props}
        isInSheet
        // With `onTransferred`, a page waits for the coins, so the message after the transfer has no link to the balance.
        hidesBalanceLink={onTransferred !== undefined}
        onTransferred={() => {
          appSheet.dismiss();
          onTransferred?.();
        }}
      />
    </SheetFrame>
  );
}
