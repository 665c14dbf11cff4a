import { StackBottomSheetType, useAppSheet } from '@/component/sheet/appSheet';
import type { PasskeyCredential } from './PasskeyCredential';
import { PasskeyInfoSheet } from './PasskeyInfoSheet';

/** Opens what is known of a passkey, with the ways to rename and to delete it. */
export const usePasskeyInfoSheet = () => {
  const sheet = useAppSheet();
  return (entry: PasskeyCredential, onRefresh: () => void, onDelete: () => void) => {
    sheet.dismissAll();
    sheet.present(
      StackBottomSheetType.custom,
      <PasskeyInfoSheet
        entry={entry}
        sheet={sheet}
        onConfirm={sheet.dismissAll}
        onDelete={() => {
          sheet.dismissAll();
          onDelete();
        }}
        onRefresh={onRefresh}
      />,
      [320],
    );
  };
};
