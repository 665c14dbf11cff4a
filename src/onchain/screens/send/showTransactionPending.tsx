import { useStr } from '@/base/texts/translate';
import { VButtonType } from '@/component/button/VButton';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** Both handlers must close the sheet. */
interface Handlers {
  /** Opens the history, which shows the pending transaction. */
  onConfirmPress: () => void;
  /** Sends the new transaction all the same. By default, only closes the sheet. */
  onCancelPress?: () => void;
}

const PendingSheet = ({ onConfirmPress, onCancelPress = appSheet.dismissAll }: Handlers) => {
  const st = useStr();
  return (
    <SheetFrame
      title={st('warning')}
      actions={[
        {
          text: st('trade_wallet_account_transfer_pending_button_cancel'),
          type: VButtonType.default,
          onPress: onCancelPress,
        },
        { text: st('onchain_see_waiting'), onPress: onConfirmPress },
      ]}
    >
      {st('trade_wallet_account_transfer_pending_button_message')}
    </SheetFrame>
  );
};

/** Warns that an earlier transaction is still pending, which delays new ones. */
export const showTransactionPending = (handlers: Handlers) => void openSheet(<PendingSheet {...handlers} />);
