/*
 * Shows an icon beside a title and a description. Callers choose the icon by an enum member, so
 * they don't depend on the icon library.
 */
import LockKeyhole from 'lucide-react-native/icons/lock-keyhole';
import MonitorSmartphone from 'lucide-react-native/icons/monitor-smartphone';
import UserKey from 'lucide-react-native/icons/user-key';
import { memo } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

export enum AdvantageIcon {
  Lock,
  Devices,
  Shield,
}

/**
 * The component renders whatever it finds here, so a new enum member needs an entry too: React
 * throws when asked to render undefined.
 */
const icons = {
  [AdvantageIcon.Lock]: LockKeyhole,
  [AdvantageIcon.Devices]: MonitorSmartphone,
  [AdvantageIcon.Shield]: UserKey,
};

/**
 * All of these are plain values, so memo's shallow comparison is enough to skip rendering when the
 * parent passes the same ones again.
 */
interface Props {
  icon: AdvantageIcon;
  title: string;
  description: string;
}

/** One advantage of passkeys. */
export const PasskeyAdvantageItem = memo(({ icon, title, description }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  const Icon = icons[icon];
  return (
    <View style={style.row}>
      <Icon size={24} strokeWidth={1.75} color={accent} />
      <View style={style.texts}>
        <Text style={style.title}>{title}</Text>
        <Text style={style.description}>{description}</Text>
      </View>
    </View>
  );
});

/**
 * The texts take the width that the icon leaves, and wrap within it.
 */
const styles = createStyles((t) => ({
  row: { width: '100%', flexDirection: 'row', gap: 12 },
  texts: { flex: 1, gap: 2 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  description: { ...font.label, color: t.secondary },
}));
