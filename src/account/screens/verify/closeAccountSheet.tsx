import type { StepRequest } from '@/account/verification/StepRequest';
import { $st } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** Confirmed sessions, identified by their `cancel` function. */
const confirmedSessions = new WeakSet<StepRequest['cancel']>();

/**
 * Asks for confirmation before an account is closed permanently. Asks only once per session, which can have several steps with
 * codes.
 */
export const askToCloseAccount = ({ cancel }: StepRequest, onConfirm: () => void, onDecline: () => void) => {
  if (confirmedSessions.has(cancel)) {
    onConfirm();
    return;
  }
  let isConfirmed = false;
  appSheet.push({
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
          confirmedSessions.add(cancel);
          appSheet.dismissAll();
        }}
      />
    ),
  });
};
