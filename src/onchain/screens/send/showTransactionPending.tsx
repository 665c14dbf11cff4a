import { useStr } from '@/base/texts/translate';
import { VButtonType } from '@/component/button/VButton';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** Both handlers must close the sheet. */
interface Handlers {
  /** The main button: opens the history, which shows the pending transaction. */
  onOpenHistory: () => void;
  /** Sends the new transaction although the earlier one is pending. */
  onSendAnyway: () => void;
}

const PendingSheet = ({ onOpenHistory, onSendAnyway }: Handlers) => {
  const st = useStr();
  return (
    <SheetFrame
      title={st('warning')}
      actions={[
        {
          // Despite its id, this text is "Send all the same".
          text: st('trade_wallet_account_transfer_pending_button_cancel'),
          type: VButtonType.default,
          onPress: onSendAnyway,
        },
        { text: st('onchain_see_waiting'), onPress: onOpenHistory },
      ]}
    >
      {st('trade_wallet_account_transfer_pending_button_message')}
    </SheetFrame>
  );
};

/** Warns that an earlier transaction is still pending, which delays new ones. */
export const showTransactionPending = (handlers: Handlers) => void openSheet(<PendingSheet {...handlers} />);
