import Info from 'lucide-react-native/icons/info';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { ErrorText } from '@/component/text/ErrorText';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { useAlertText, useDWCoinAlert } from '@/wallet/notices/coinAlerts';

/** Warning that users must not miss. `type`: "error" highlights a danger, all other values look like a warning. */
export const DwCoinAlertView = ({ type, tipText }: { type?: string; tipText: string }) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const isError = type === 'error';
  const color = isError ? theme.error : theme.colorWarning;
  const Icon = isError ? TriangleAlert : Info;
  return (
    // For errors, `ErrorText` has the role.
    <View role={isError ? undefined : 'status'} style={[style.box, isError && style.error]}>
      <Icon size={16} color={color} style={style.icon} />
      <ErrorText isError={isError} style={[style.text, { color }]}>
        {tipText}
      </ErrorText>
    </View>
  );
};

interface Props {
  type: 'deposit' | 'withdraw';
  coinInfo?: ChainCoin;
  /** Only applied to the alert for withdrawals. */
  style?: StyleProp<ViewStyle>;
}

/** Current alert of the exchange for a coin on its chain. */
export const DWCoinAlertInfo = ({ type, coinInfo, style }: Props) => {
  const alert = useDWCoinAlert(coinInfo)?.[type];
  const text = useAlertText(alert);
  if (!alert || !text) return null;
  // Alerts for withdrawals have no `type`.
  if (type === 'withdraw') return <HorizontalTips text={text} style={style} />;
  return <DwCoinAlertView type={alert.type} tipText={text} />;
};

const styles = createStyles((t) => ({
  box: {
    flexDirection: 'row',
    gap: 8,
    marginTop: 12,
    padding: 12,
    borderRadius: corner.control,
    backgroundColor: t.notice,
  },
  error: { backgroundColor: t.primaryL1 },
  icon: { flexShrink: 0, marginTop: 1 },
  // Breaks long addresses.
  text: { flex: 1, minWidth: 0, ...font.label, fontWeight: '600' },
}));
