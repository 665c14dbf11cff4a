import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { ShareIcon } from '@/component/icon/ShareIcon';
import { actionLabel } from './actionLabel';
import { TouchableOpacity } from './TouchableOpacity';

interface Props {
  /** Undefined disables the button. */
  onPress?: () => void;
  /** Placed next to a text instead of in a header. */
  isInline?: boolean;
  /** What is shared, to distinguish several share buttons on a page. */
  owner?: string;
  style?: StyleProp<ViewStyle>;
}

/** Shares the content of a page, card or row. */
export const ShareButton = ({ onPress, isInline = false, owner, style }: Props) => {
  const st = useStr();
  const { accent, secondary, secondarySub } = useTheme();
  const color = isInline ? secondary : accent;
  return (
    <TouchableOpacity
      role="button"
      aria-label={actionLabel(st('common_share'), owner)}
      disabled={!onPress}
      hitSlop={isInline ? 14 : undefined}
      onPress={onPress}
      style={[!isInline && { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' }, style]}
    >
      <ShareIcon size={isInline ? 16 : 20} color={onPress ? color : secondarySub} />
    </TouchableOpacity>
  );
};
