/*
 * Shows the stored details of one credential in a sheet, from which it can be renamed or deleted.
 * The entry is a snapshot taken when the row was pressed, so the sheet isn't updated after a
 * change. It is closed instead, and the caller's callback reloads the list or starts the deletion.
 * Renaming and deleting both close the details first, so that the next step doesn't lie on top of
 * them.
 */
import Pencil from 'lucide-react-native/icons/pencil';
import { getVerifyIcon } from '@/account/screens/passkey/getVerifyIcon';
import { DetailSheet } from '@/account/views/DetailSheet';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { DateFormatter } from '@/network/date/DateFormatter';
import { getDisplayDateFromUtc, type PasskeyCredential } from './PasskeyCredential';
import { PasskeyName } from './PasskeyName';
import { RenameSheet } from './RenameSheet';

interface Props {
  entry: PasskeyCredential;
  onClose: () => void;
  onDelete: () => void;
  /** Called after the passkey was renamed. */
  onRefresh: () => void;
}

/** Details of a passkey or device key. */
export const PasskeyInfoSheet = ({ entry, onClose, onDelete, onRefresh }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  const format = DateFormatter.useDateFormatter();
  // Passes undefined through, so that the row for the last use can fall back to the text for
  // "never".
  const timeOf = (time?: string) => time && getDisplayDateFromUtc(time, format);
  // The details have to go before the form is pushed. Otherwise, closing the form could reveal the
  // old name underneath.
  const rename = () => {
    appSheet.dismissAll();
    appSheet.push({
      content: (
        <RenameSheet
          entry={entry}
          onClose={appSheet.dismissAll}
          onRenamed={() => {
            // Runs after the server has accepted the name. The reload then brings the new name
            // into the list.
            appSheet.dismissAll();
            onRefresh();
          }}
        />
      ),
    });
  };
  return (
    <DetailSheet
      header={
        <>
          {getVerifyIcon(entry.biometric_type, { size: 24, color: accent })}
          <PasskeyName entry={entry} />
          <TouchableOpacity aria-label={st('passkey_rename')} hitSlop={8} onPress={rename} style={style.edit}>
            <Pencil size={16} color={secondary} />
          </TouchableOpacity>
        </>
      }
      rows={[
        [st('passkey_info_device'), entry.device_name],
        [st('passkey_info_added'), timeOf(entry.create_time)],
        [st('passkey_info_used'), timeOf(entry.last_used_time) ?? st('passkey_info_never')],
      ]}
      other={{ text: st('word_delete'), onPress: onDelete }}
      main={{ text: st('common_close'), onPress: onClose }}
    />
  );
};

const styles = createStyles(() => ({
  edit: { width: 44, height: 44, marginStart: -12, alignItems: 'center', justifyContent: 'center' },
}));

/** Opens the details, in which the user can rename or delete the passkey. */
export const openPasskeyInfo = (entry: PasskeyCredential, onRefresh: () => void, onDelete: () => void) => {
  appSheet.dismissAll();
  openSheet(
    <PasskeyInfoSheet
      entry={entry}
      onClose={appSheet.dismissAll}
      onDelete={() => {
        // Closes the details before the caller asks for confirmation, so the question doesn't
        // compete with this sheet.
        appSheet.dismissAll();
        onDelete();
      }}
      onRefresh={onRefresh}
    />,
  );
};
