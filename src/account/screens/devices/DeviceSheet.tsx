/*
 * Shows the details of a signed-in device in a sheet with two buttons, one to close it and one to
 * sign the device out. It holds no state and sends no request: both buttons call functions of the
 * parent. `describeDevice` supplies the texts, and the time is formatted here, to the second.
 */
import Monitor from 'lucide-react-native/icons/monitor';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { Text } from 'react-native';
import type { SignedDevice } from '@/account/signedIn/signedDevices';
import { DetailSheet } from '@/account/views/DetailSheet';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { describeDevice, isPhone } from './deviceTexts';

interface Props {
  device: SignedDevice;
  /** Whether the app runs on this device. */
  isCurrent: boolean;
  /**
   * Called directly by the main button. A question to confirm, or closing the sheet, is up to the
   * parent.
   */
  onSignOut: () => void;
  onClose: () => void;
}

/** Details of a device, with a button to sign it out. */
export const DeviceSheet = ({ device, isCurrent, onSignOut, onClose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const titleId = useDialogTitleId();
  const { year_second } = useDateFormatter();
  // `time` can be undefined. Its row then gets undefined too, instead of a formatted date.
  const { name, platform, location, ip, time } = describeDevice(device);
  const Icon = isPhone(device) ? Smartphone : Monitor;
  return (
    <DetailSheet
      header={
        <>
          <Text id={titleId} role="heading" style={style.title}>
            {name}
          </Text>
          <Icon size={24} strokeWidth={1.75} color={theme.accent} style={style.icon} />
        </>
      }
      rows={[
        [st('device_platform'), platform],
        [st('device_location'), location],
        [st('device_ip'), ip],
        [st('device_time'), time === undefined ? undefined : year_second(time)],
      ]}
      note={isCurrent ? st('device_sign_out_current') : undefined}
      other={{ text: st('common_close'), onPress: onClose }}
      main={{ text: st('device_sign_out'), onPress: onSignOut }}
    />
  );
};

/**
 * The title takes the free width, so a long name wraps while the icon keeps its size.
 */
const styles = createStyles((t) => ({
  title: { flex: 1, ...font.title, fontWeight: '600', color: t.accent },
  icon: { flexShrink: 0 },
}));
