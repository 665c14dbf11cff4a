/*
 * Lays out the content of a sheet about one device: name and icon, a card of details, a note on
 * what signing out means, and two buttons. It holds no state and sends no request. Closing and
 * signing out are both left to the callers of `onClose` and `onSignOut`.
 */
import Monitor from 'lucide-react-native/icons/monitor';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { Constants } from '@/platform/constants';
import { Card, CardItem } from '@/trade_ui/card/Card';
import type { SignedDevice } from '../../../manager/signedDevices';
import { isPhone, readDevice } from './deviceTexts';

interface Props {
  device: SignedDevice;
  /** It is the one that the app runs on. */
  isCurrent: boolean;
  /**
   * Pressing the button doesn't close the sheet by itself, so this callback has to see to that
   * too.
   */
  onSignOut: () => void;
  onClose: () => void;
}

/** All that is known of a device, and the way to sign it out. */
export const DeviceSheet = ({ device, isCurrent, onSignOut, onClose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // Formats to the second, finer than the minute shown on the device's card.
  const { year_second } = useDateFormatter();
  const { name, platform, location, ip, time } = readDevice(device);
  const Icon = isPhone(device) ? Smartphone : Monitor;
  // Pairs of label and value in display order. The label is also the React key, so no two rows may
  // share one. A row with an undefined value is left out of the card.
  const rows = [
    [st('device_platform'), platform],
    [st('device_location'), location],
    [st('device_ip'), ip],
    [st('device_time'), time && year_second(time)],
  ] as const;
  return (
    <View style={style.sheet}>
      <View style={style.header}>
        <Text role="heading" style={style.title}>
          {name}
        </Text>
        <Icon size={24} strokeWidth={1.75} color={theme.accent} />
      </View>
      <Card>
        {rows.map(([label, value]) => value && <CardItem key={label} title={label} subTitle={value} />)}
      </Card>
      <Text style={style.note}>{st(isCurrent ? 'device_sign_out_current' : 'device_sign_out_other')}</Text>
      <View style={style.buttons}>
        <VButton text={st('common_close')} onPress={onClose} style={style.button} />
        <VButton
          type={VButtonType.primary}
          text={st('device_sign_out')}
          onPress={onSignOut}
          style={style.button}
        />
      </View>
    </View>
  );
};

/**
 * The note has `flex: 1` and so takes the free height, which pushes the buttons to the bottom of
 * the sheet. The bottom padding is the platform's offset, and equal `flex` gives both buttons the
 * same width.
 */
const styles = createStyles((t) => ({
  sheet: {
    flex: 1,
    gap: 16,
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: Constants.bottomOffset,
    backgroundColor: t.dialog,
  },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  title: { flexShrink: 1, fontSize: 20, lineHeight: 28, fontWeight: '600', color: t.accent },
  note: { flex: 1, fontSize: 14, lineHeight: 20, color: t.c_6E727D_9AA0AA },
  buttons: { flexDirection: 'row', gap: 12 },
  button: { flex: 1 },
}));
