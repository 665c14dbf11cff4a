import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { ShareIcon } from '../icon/ShareIcon';
import { TouchableOpacity } from './TouchableOpacity';

interface Props {
  /** Nothing while there is nothing to share. */
  onPress?: () => void;
  /** Stands beside the text that it passes on, not at the end of a header. */
  isInline?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Passes on what a page, a card or a row shows. */
export const ShareButton = ({ onPress, isInline = false, style }: Props) => {
  const st = useStr();
  const { accent, secondary, secondarySub } = useTheme();
  const color = isInline ? secondary : accent;
  return (
    <TouchableOpacity
      role="button"
      aria-label={st('common_share')}
      disabled={!onPress}
      hitSlop={isInline ? 14 : undefined}
      onPress={onPress}
      style={[!isInline && { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' }, style]}
    >
      <ShareIcon size={isInline ? 16 : 20} color={onPress ? color : secondarySub} />
    </TouchableOpacity>
  );
};
