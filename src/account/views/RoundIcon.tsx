import type { LucideIcon } from 'lucide-react-native';
import { View } from 'react-native';
import { useTheme } from '@/base/theme/styles';

/** Conveys the meaning by colour. Always add a text with the same meaning. */
type Tone = 'quiet' | 'good' | 'bad';

interface Props {
  icon: LucideIcon;
  size?: number;
  tone?: Tone;
}

/** Icon in a circle, for the top of a page or card. */
export const RoundIcon = ({ icon: Icon, size = 122, tone = 'quiet' }: Props) => {
  const theme = useTheme();
  const color = { quiet: theme.accent, good: theme.green, bad: theme.error }[tone];
  return (
    <View
      style={{
        width: size,
        height: size,
        borderRadius: size / 2,
        alignItems: 'center',
        justifyContent: 'center',
        // 1F is an opacity of 12%.
        backgroundColor: tone === 'quiet' ? theme.bgSub : `${color}1F`,
      }}
    >
      <Icon size={size * 0.45} strokeWidth={size > 80 ? 1.25 : 1.75} color={color} />
    </View>
  );
};
