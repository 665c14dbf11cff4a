/*
 * Shows a signed-in device as a row that can be pressed, with an icon for a phone or a computer,
 * its name, and a line with location and time. The texts come from `describeDevice`, and the
 * parent decides what a press does.
 */
import Monitor from 'lucide-react-native/icons/monitor';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { Text } from 'react-native';
import type { SignedDevice } from '@/account/signedIn/signedDevices';
import { CardRow } from '@/account/views/CardRow';
import { useLocale } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { describeDevice, isPhone } from './deviceTexts';

interface Props {
  device: SignedDevice;
  onPress: () => void;
}

export const DeviceCardView = ({ device, onPress }: Props) => {
  // Renders the card again in a new language, as `describeDevice` doesn't.
  useLocale();
  const style = useStyle(styles);
  const theme = useTheme();
  const { year_minute } = useDateFormatter();
  const { name, location, time } = describeDevice(device);
  const Icon = isPhone(device) ? Smartphone : Monitor;
  // Joins only the parts that are known: both give "location · time", one stands alone without the
  // dot, and none gives an empty string, for which the second line is left out.
  const details = [location, time && year_minute(time)].filter(Boolean).join(' · ');
  return (
    <CardRow icon={<Icon size={24} strokeWidth={1.75} color={theme.accent} />} onPress={onPress}>
      <Text numberOfLines={1} style={style.name}>
        {name}
      </Text>
      {details !== '' && <Text style={style.details}>{details}</Text>}
    </CardRow>
  );
};

const styles = createStyles((t) => ({
  name: { ...font.large, fontWeight: '600', color: t.accent },
  details: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
