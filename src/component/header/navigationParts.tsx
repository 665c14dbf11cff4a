import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { memo, type ReactNode, useState } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { goBackIfPossible } from './backAction';

/** Browsers use the arrow of iOS, too. */
const usesIOSArrow = Platform.OS !== 'android';
const iconHitSlop = { left: 8, right: 8 };

/** Mirrors the back arrow in languages that are written from right to left. */
const useArrowStyle = () => useRightToLeft() && styles.mirrored;

interface BackProps {
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  imageStyle?: StyleProp<ViewStyle>;
  /** Use the arrow of iOS. Defaults to that of the platform, and can't change after mounting. */
  isIOSType?: boolean;
  iconSize?: number;
}

/** Back button with an adjustable arrow. Headers of pages use `NavigationLeft`. */
export const NavigationBackView = memo(
  ({ onPress = goBackIfPossible, style, imageStyle, isIOSType = usesIOSArrow, iconSize = 22 }: BackProps) => {
    const st = useStr();
    const { accent } = useTheme();
    const directionStyle = useArrowStyle();
    const [{ Arrow }] = useState(() => ({ Arrow: isIOSType ? ChevronLeft : ArrowLeft }));
    return (
      <TouchableOpacity
        aria-label={st('common_back')}
        hitSlop={iconHitSlop}
        isQuick
        onPress={() => onPress()}
        style={[styles.left, style]}
      >
        <View style={[styles.startIcon, directionStyle, imageStyle]}>
          <Arrow size={iconSize} color={accent} />
        </View>
      </TouchableOpacity>
    );
  },
);

interface LeftProps extends Pick<BackProps, 'onPress' | 'style'> {
  iconStyle?: StyleProp<ViewStyle>;
}

/** Back button at the start of a header. */
export const NavigationLeft = ({ onPress, style, iconStyle }: LeftProps) => (
  <NavigationBackView onPress={onPress} style={[{ width: 80 }, style]} imageStyle={iconStyle} iconSize={20} />
);

export interface RightProps {
  icon: ReactNode;
  /** Accessible name. */
  label?: string;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

export const NavigationRight = memo(({ icon, label, onPress, style }: RightProps) => (
  <TouchableOpacity aria-label={label} hitSlop={iconHitSlop} onPress={onPress} style={[styles.right, style]}>
    <View style={styles.endIcon}>{icon}</View>
  </TouchableOpacity>
));

const styles = StyleSheet.create({
  left: { height: 44, alignItems: 'flex-start', justifyContent: 'center' },
  startIcon: { marginStart: 15 },
  mirrored: { transform: [{ scaleX: -1 }] },
  right: { height: 44, alignItems: 'flex-end', justifyContent: 'center' },
  endIcon: { marginEnd: 15 },
});
