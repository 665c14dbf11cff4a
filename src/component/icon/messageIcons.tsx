/*
 * Two buttons that consist only of an icon in the accent colour. They keep no state: a tap goes
 * straight to the caller's function, which does the work.
 */
import BrushCleaning from 'lucide-react-native/icons/brush-cleaning';
import Settings from 'lucide-react-native/icons/settings';
import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/** Button that marks all messages as read. */
export const ClearMessageIcon = ({
  onClearPress,
  style,
}: {
  onClearPress: () => void;
  style?: StyleProp<ViewStyle>;
}) => {
  const st = useStr();
  const { accent } = useTheme();
  // Without visible text, the translated label is what a screen reader announces. `hitSlop`
  // enlarges the touch area to 44 units: 20 + 2 × 12.
  return (
    <TouchableOpacity aria-label={st('message_clear')} hitSlop={12} onPress={onClearPress} style={style}>
      <BrushCleaning size={20} color={accent} />
    </TouchableOpacity>
  );
};

/** Button that opens the notification settings. */
export const SettingMessageIcon = ({ onPress }: { onPress: () => void }) => {
  const st = useStr();
  const { accent } = useTheme();
  return (
    <TouchableOpacity aria-label={st('message_settings')} hitSlop={12} onPress={onPress}>
      <Settings size={20} color={accent} />
    </TouchableOpacity>
  );
};
