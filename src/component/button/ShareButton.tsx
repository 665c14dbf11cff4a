import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { ShareIcon } from '@/component/icon/ShareIcon';
import { TouchableOpacity } from './TouchableOpacity';
import { whose } from './whose';

interface Props {
  /** Nothing while there is nothing to share. */
  onPress?: () => void;
  /** Stands beside the text that it passes on, not at the end of a header. */
  isInline?: boolean;
  /** What it passes on, where others stand on the page. */
  owner?: string;
  style?: StyleProp<ViewStyle>;
}

/** Passes on what a page, a card or a row shows. */
export const ShareButton = ({ onPress, isInline = false, owner, style }: Props) => {
  const st = useStr();
  const { accent, secondary, secondarySub } = useTheme();
  const color = isInline ? secondary : accent;
  return (
    <TouchableOpacity
      role="button"
      aria-label={whose(st('common_share'), owner)}
      disabled={!onPress}
      hitSlop={isInline ? 14 : undefined}
      onPress={onPress}
      style={[!isInline && { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' }, style]}
    >
      <ShareIcon size={isInline ? 16 : 20} color={onPress ? color : secondarySub} />
    </TouchableOpacity>
  );
};
