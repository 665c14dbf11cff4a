import type { StepRequest } from '@/account/verification/StepRequest';
import { $st } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** The conversations in which the user has agreed, by the function that ends each. */
const agreed = new WeakSet<StepRequest['cancel']>();

/** Asks once before an account is closed for good, however many codes the servers want. */
export const askToCloseAccount = ({ cancel }: StepRequest, onConfirm: () => void, onDecline: () => void) => {
  if (agreed.has(cancel)) {
    onConfirm();
    return;
  }
  let isConfirmed = false;
  appSheet.push({
    snapPoints: [340],
    dismissCallBack: () => (isConfirmed ? onConfirm() : onDecline()),
    content: (
      <SheetContentWrap
        title={$st('close_account_title')}
        content={$st('close_account_text')}
        cancelButton={$st('close_account_keep')}
        onCancel={appSheet.dismissAll}
        confirmButton={$st('close_account_confirm')}
        onConfirm={() => {
          isConfirmed = true;
          agreed.add(cancel);
          appSheet.dismissAll();
        }}
      />
    ),
  });
};
