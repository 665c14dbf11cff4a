/*
 * Draws one device as a pressable row with an icon, its name and a line of details. The texts come
 * from `readDevice`, the time is formatted to the minute, and a press is left to the parent
 * through `onPress`.
 */
import { ForwardArrow } from '@/component/icon/arrows';
import Monitor from 'lucide-react-native/icons/monitor';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { Text, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { SignedDevice } from '../../../manager/signedDevices';
import { isPhone, readDevice } from './deviceTexts';

interface Props {
  device: SignedDevice;
  onPress: () => void;
}

/** A device on which the account is signed in. */
export const DeviceCardView = ({ device, onPress }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const { year_minute } = useDateFormatter();
  const { name, location, time } = readDevice(device);
  const Icon = isPhone(device) ? Smartphone : Monitor;
  // Missing parts are dropped before joining, so no separator is left over: with a location of
  // "Oslo" and no time the line is "Oslo", and with neither it is empty and isn't drawn. A time of
  // 0 counts as missing.
  const details = [location, time && year_minute(time)].filter(Boolean).join(' · ');
  return (
    <TouchableOpacity onPress={onPress} style={style.card}>
      <Icon size={24} strokeWidth={1.75} color={theme.accent} />
      <View style={style.words}>
        <Text numberOfLines={1} style={style.name}>
          {name}
        </Text>
        {details !== '' && <Text style={style.details}>{details}</Text>}
      </View>
      <ForwardArrow size={20} color={theme.secondarySub} />
    </TouchableOpacity>
  );
};

/**
 * Declared below the component that uses it, which works because the component first runs after
 * the module has loaded.
 */
const styles = createStyles((t) => ({
  card: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    borderRadius: 12,
    backgroundColor: t.bgInfo,
  },
  words: { flex: 1, alignItems: 'flex-start', gap: 2 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  details: { fontSize: 12, lineHeight: 18, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
