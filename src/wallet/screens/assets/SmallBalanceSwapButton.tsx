/*
 * Draws an outlined button with an optional icon. Without props it leads to `AssetSwap`, and each
 * prop changes one aspect independently of the others.
 */
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { type StyleProp, Text, type ViewStyle } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  /**
   * An empty string counts as missing, because the default is chosen with `||`.
   */
  text?: string;
  /**
   * Replaces the navigation to `AssetSwap` instead of running in addition to it.
   */
  onPress?: () => void;
  /** Shows two arrows before the text. */
  icon?: boolean;
  /**
   * Comes after the button's own style, so it wins where both set the same property.
   */
  style?: StyleProp<ViewStyle>;
}

/** Opens the conversion of small balances. `MoreRowsButton` uses it with another `text` and `onPress`. */
export const SmallBalanceSwapButton = ({ text, onPress, icon = true, style }: Props) => {
  const st = useStr();
  const ownStyle = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity onPress={onPress ?? (() => navigate('AssetSwap'))} style={[ownStyle.bar, style]}>
      {icon && <ArrowLeftRight size={16} color={accent} />}
      <Text style={ownStyle.text}>{text || st('spot_balance_small_asset_transfer_limited')}</Text>
    </TouchableOpacity>
  );
};

/**
 * `minHeight` instead of a fixed height lets the button grow if the text needs more room.
 */
const styles = createStyles((t) => ({
  bar: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.divider,
  },
  text: { ...font.body, color: t.accent },
}));
