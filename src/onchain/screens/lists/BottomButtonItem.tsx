/*
 * Draws one selectable pill for a group of exclusive options. It holds no state: the parent says
 * through `isSelect` whether the pill is chosen and changes that in `onPress`. The selected look
 * is laid over the base style, and the caller's `style` comes last, so it wins over both.
 */
import { type StyleProp, Text, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useWalletColors } from '@/onchain/views/brand';

interface Props {
  text: string;
  /**
   * Also sets `aria-checked`, so a screen reader announces the same choice that the amber color
   * shows.
   */
  isSelect?: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Option in a sheet. */
export const BottomButtonItem = ({ text, isSelect = false, onPress, style }: Props) => {
  const ownStyle = useStyle(styles);
  const { amber, amberGround } = useWalletColors();
  return (
    <TouchableOpacity
      role="radio"
      aria-checked={isSelect}
      hitSlop={{ top: 2, bottom: 2 }}
      onPress={onPress}
      style={[ownStyle.pill, isSelect && { borderColor: amber, backgroundColor: amberGround }, style]}
    >
      <Text numberOfLines={1} style={[ownStyle.text, isSelect && { color: amber, fontWeight: '600' }]}>
        {text}
      </Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  pill: {
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 10,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: t.frame,
  },
  text: { ...font.body, color: t.accentSub },
}));
