import { $st } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** The last question before an account is closed for good. */
export const askToCloseAccount = (onConfirm: () => void, onDecline: () => void) => {
  let isConfirmed = false;
  appSheet.push({
    snapPoints: [340],
    dismissCallBack: () => (isConfirmed ? onConfirm() : onDecline()),
    content: (
      <SheetContentWrap
        theme={themeSlice.read()}
        title={$st('close_account_title')}
        content={$st('close_account_text')}
        cancelButton={$st('close_account_keep')}
        onCancel={appSheet.dismissAll}
        confirmButton={$st('close_account_confirm')}
        onConfirm={() => {
          isConfirmed = true;
          appSheet.dismissAll();
        }}
      />
    ),
  });
};
