/*
 * Draws a shortcut's icon, 20 points in size, centred in a filled circle of 40 × 40 points. The
 * circle fills the space that `HomeGridItem` reserves, and keeps its size without an icon.
 */
import type { LucideIcon } from 'lucide-react-native';
import { View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** Icon of a shortcut, or an empty circle while loading. */
export const ShortcutIcon = ({ icon: Icon }: { icon?: LucideIcon }) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  return <View style={style.circle}>{Icon && <Icon size={20} color={accent} />}</View>;
};

const styles = createStyles((t) => ({
  circle: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
}));
