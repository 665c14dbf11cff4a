/*
 * Displays the details of one credential and offers to rename it, delete it or close the sheet.
 * Deleting and closing are left to the callbacks, which also have to dismiss the sheet. Renaming
 * is handled here: the sheet is replaced by a `RenameSheet`, and `onRefresh` runs once that
 * reports success. The entry is a plain prop and isn't updated in place, so a new name appears
 * only when the owner passes a new entry.
 */
import Pencil from 'lucide-react-native/icons/pencil';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import type { AppSheet } from '@/component/sheet/appSheet';
import { DateFormatter } from '@/network/date/DateFormatter';
import { Constants } from '@/platform/constants';
import { Card, CardItem } from '@/trade_ui/card/Card';
import { getDisplayDateFromUtc } from '../passkey/getDisplayDateFromUtc';
import { CredentialName } from './CredentialName';
import { getVerifyIcon } from './getVerifyIcon';
import type { PasskeyCredential } from './PasskeyCredential';
import { RenameSheet } from './RenameSheet';

interface Props {
  entry: PasskeyCredential;
  /**
   * Has to be the stack that shows this component, since `rename` dismisses through it.
   */
  sheet: AppSheet;
  onConfirm: () => void;
  onDelete: () => void;
  onRefresh: () => void;
}

/** All that is known of a passkey or of a phone's key. */
export const PasskeyInfoSheet = ({ entry, sheet, onConfirm, onDelete, onRefresh }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  const format = DateFormatter.useDateFormatter();
  // A missing time stays `undefined`, which the rows below rely on.
  const timeOf = (time?: string) => time && getDisplayDateFromUtc(time, format);
  // A row without a value is left out when rendering. Without `create_time`, for example, there is
  // no row for it, while a missing `last_used_time` gets a text of its own and keeps its row.
  const rows = [
    [st('passkey_info_device'), entry.device_name],
    [st('passkey_info_added'), timeOf(entry.create_time)],
    [st('passkey_info_used'), timeOf(entry.last_used_time) ?? st('passkey_info_never')],
  ] as const;
  const rename = () => {
    // Dismiss first, so that the rename sheet takes the place of this one instead of lying on top
    // of it.
    sheet.dismissAll();
    sheet.push({
      snapPoints: [280],
      content: (
        <RenameSheet
          entry={entry}
          onClose={sheet.dismissAll}
          onRenamed={() => {
            // The rename sheet is closed before the owner reloads its data. `onClose` closes it
            // without a reload.
            sheet.dismissAll();
            onRefresh();
          }}
        />
      ),
    });
  };
  return (
    <View style={style.sheet}>
      <View style={style.head}>
        {getVerifyIcon(entry.biometric_type, { size: 24, color: accent })}
        <CredentialName entry={entry} />
        <TouchableOpacity aria-label={st('passkey_rename')} hitSlop={8} onPress={rename} style={style.edit}>
          <Pencil size={16} color={secondary} />
        </TouchableOpacity>
      </View>
      <Card>
        {rows.map(([title, value]) => value && <CardItem key={title} title={title} subTitle={value} />)}
      </Card>
      <View style={style.buttons}>
        <VButton text={st('passkey_delete')} onPress={onDelete} style={style.button} />
        <VButton
          type={VButtonType.primary}
          text={st('button_done')}
          onPress={onConfirm}
          style={style.button}
        />
      </View>
    </View>
  );
};

/**
 * The pencil is 16 wide in an area of 44, which leaves 14 on each side. The negative margin of 12
 * cancels the gap of the row, so the icon doesn't drift away from the name.
 */
const styles = createStyles((t) => ({
  sheet: {
    flex: 1,
    gap: 16,
    paddingHorizontal: 16,
    paddingTop: 8,
    paddingBottom: Constants.bottomOffset,
    backgroundColor: t.dialog,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  edit: { width: 44, height: 44, marginStart: -12, alignItems: 'center', justifyContent: 'center' },
  buttons: { flex: 1, flexDirection: 'row', alignItems: 'flex-end', gap: 12 },
  button: { flex: 1 },
}));
