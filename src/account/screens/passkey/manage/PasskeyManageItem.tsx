import { memo } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { DateFormatter } from '@/network/date/DateFormatter';
import { getVerifyIcon } from '../getVerifyIcon';
import { CredentialName } from './CredentialName';
import { getDisplayDateFromUtc, type PasskeyCredential } from './PasskeyCredential';
import { usePasskeyInfoSheet } from './PasskeyInfoSheet';

interface Props {
  entry: PasskeyCredential;
  /** Something about it has changed. */
  onRefresh: () => void;
  onDelete: (entry: PasskeyCredential) => void;
}

/** A passkey or a phone's key in the list of them. */
export const PasskeyManageItem = memo(({ entry, onRefresh, onDelete }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const showInfo = usePasskeyInfoSheet();
  const format = DateFormatter.useDateFormatter();
  const { biometric_type, create_time } = entry;
  return (
    <TouchableOpacity onPress={() => showInfo(entry, onRefresh, () => onDelete(entry))} style={style.row}>
      {getVerifyIcon(biometric_type, { size: 24, color: theme.accent })}
      <View style={style.texts}>
        <CredentialName entry={entry} />
        {create_time !== undefined && (
          <Text style={style.detail}>
            {st('passkey_added_at', { time: getDisplayDateFromUtc(create_time, format) })}
          </Text>
        )}
      </View>
      <ForwardArrow size={20} color={theme.secondarySub} />
    </TouchableOpacity>
  );
});

const styles = createStyles((t) => ({
  row: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    borderRadius: 12,
    backgroundColor: t.bgInfo,
  },
  texts: { flex: 1, gap: 2 },
  detail: { fontSize: 12, lineHeight: 18, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
