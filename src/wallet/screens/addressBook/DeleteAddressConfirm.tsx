/*
 * Asks the user to confirm, and then deletes one saved address. Success closes the sheets, reloads
 * the list and shows a toast, while a failure leaves this sheet open, so the user can try again or
 * cancel.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { toast } from '@/component/toast/toast';
import { isRecord } from '@/network/values';
import { deleteAddress, parseError as showRejection } from '@/wallet/addressBook/addressBook';
import { addressTextsOf } from './AddressTexts';

interface Props {
  /** Name of the address. */
  tag: string;
  address: string;
  addressId: string;
  refreshList: () => void;
  /**
   * Called on cancelling only. After a deletion, the sheet is closed through `appSheet` instead,
   * so this callback can't be used to learn of a success.
   */
  onClose?: () => void;
}

export const DeleteAddressConfirm = ({ tag, address, addressId, refreshList, onClose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [isBusy, setBusy] = useState(false);
  const { name, destination } = addressTextsOf({ tag, address });
  const confirm = () => {
    // Disables the confirm button until the request ends, so that a second press doesn't delete
    // again.
    setBusy(true);
    deleteAddress(addressId).subscribe({
      next: () => {
        appSheet.dismissAll();
        refreshList();
        toast(st('delete_address_success'));
        setBusy(false);
      },
      error: (error: unknown) => {
        // An error can be of any type. A record supplies its own `code` and `message`; any other
        // value, such as a string, becomes the message, with `code` left `undefined`.
        const { code, message } = isRecord(error) ? error : { message: error };
        showRejection(code, st, message);
        setBusy(false);
        // Reloaded as a lost response may have been a success.
        refreshList();
      },
    });
  };
  return (
    <SheetContentWrap
      title={st('delete')}
      keyboardShouldPersistTaps="handled"
      content={
        <Text style={style.text}>{st('confirm_delete_whitelist', { tag: name, address: destination })}</Text>
      }
      cancelButton={st('trade_cancel')}
      onCancel={onClose}
      confirmButton={st('button_ok')}
      confirmDisabled={isBusy}
      onConfirm={confirm}
    />
  );
};

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.accent, wordBreak: 'break-word' },
}));
