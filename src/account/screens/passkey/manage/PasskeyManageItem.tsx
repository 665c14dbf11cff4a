/*
 * Draws one row of the credential list, with its icon, name and creation time, and opens the
 * details when pressed. The row passes the reload callback on unchanged, but binds its own entry
 * to the deletion callback. The details sheet can therefore request a deletion without knowing
 * which entry it concerns.
 */
import { memo } from 'react';
import { Text } from 'react-native';
import { getVerifyIcon } from '@/account/screens/passkey/getVerifyIcon';
import { CardRow } from '@/account/views/CardRow';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { DateFormatter } from '@/network/date/DateFormatter';
import { getDisplayDateFromUtc, type PasskeyCredential } from './PasskeyCredential';
import { openPasskeyInfo } from './PasskeyInfoSheet';
import { PasskeyName } from './PasskeyName';

interface Props {
  entry: PasskeyCredential;
  /** The passkey was renamed. */
  onRefresh: () => void;
  /**
   * Receives the entry as an argument, so the page can give the same function to every row.
   */
  onDelete: (entry: PasskeyCredential) => void;
}

/** A passkey or device key in the list. */
export const PasskeyManageItem = memo(({ entry, onRefresh, onDelete }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const format = DateFormatter.useDateFormatter();
  // `create_time` is undefined if the server's value was missing or invalid. The row then leaves
  // out that line.
  const { biometric_type, create_time } = entry;
  return (
    <CardRow
      icon={getVerifyIcon(biometric_type, { size: 24, color: theme.accent })}
      onPress={() => openPasskeyInfo(entry, onRefresh, () => onDelete(entry))}
    >
      <PasskeyName entry={entry} />
      {create_time !== undefined && (
        <Text style={style.detail}>
          {st('passkey_added_at', { time: getDisplayDateFromUtc(create_time, format) })}
        </Text>
      )}
    </CardRow>
  );
});

const styles = createStyles((t) => ({
  detail: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
