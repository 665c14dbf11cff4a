/*
 * Supplies the small parts of the shortcut editor: the badge on a shortcut, and the cells for
 * resetting and for free places. Both cells build on `HomeGridItem`, so that they line up with
 * real shortcuts. They hold no state, and taps go to the handlers that the caller passes.
 */
import CircleMinus from 'lucide-react-native/icons/circle-minus';
import CirclePlus from 'lucide-react-native/icons/circle-plus';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { HomeGridItem } from '@/home/screens/shortcuts/HomeGridItem';
import { ShortcutIcon } from '@/home/screens/shortcuts/ShortcutIcon';

interface BadgeProps {
  type: 'add' | 'remove';
  onPress?: () => void;
  /**
   * Names the button for screen readers, as it shows only an icon. Has no effect without
   * `onPress`.
   */
  label?: string;
}

/** Badge in the corner of a shortcut, with which users add it to the home page or remove it. */
export const HomeQuickBadge = ({ type, onPress, label }: BadgeProps) => {
  const style = useStyle(styles);
  const { secondary, error } = useTheme();
  const icon = (
    <>
      {type === 'add' && <CirclePlus size={16} color={secondary} />}
      {type === 'remove' && <CircleMinus size={16} color={error} />}
    </>
  );
  // Without a handler, the badge is only a picture and not a button.
  if (!onPress) return <View style={style.badge}>{icon}</View>;
  // `hitSlop` extends the badge of 16 × 16 points by 5 on each side, to a touch area of 26 × 26.
  return (
    <TouchableOpacity aria-label={label} hitSlop={5} onPress={onPress} style={style.badge}>
      {icon}
    </TouchableOpacity>
  );
};

/** Restores the default shortcuts. */
export const HomeQuickResetItem = ({ onPress }: { onPress: () => void }) => {
  const st = useStr();
  return <HomeGridItem icon={<ShortcutIcon icon={RotateCcw} />} title={st('reset')} action={onPress} />;
};

/** An empty cell of the grid. */
export const HomeQuickPlaceholderItem = () => <HomeGridItem icon={<View style={useStyle(styles).empty} />} />;

/**
 * The badge is positioned absolutely, so it doesn't push the icon aside. The offsets of -6 let it
 * stick out of the icon's corner.
 */
const styles = createStyles((t) => ({
  badge: { position: 'absolute', top: -6, end: -6, width: 16, height: 16 },
  empty: {
    width: 40,
    height: 40,
    borderRadius: corner.card,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: t.frame,
  },
}));
