import type { LucideIcon } from 'lucide-react-native';
import { View } from 'react-native';
import { useTheme } from '@/base/theme/styles';

/** In which mood a picture is drawn: by its colour, and never by that alone. */
type Tone = 'quiet' | 'good' | 'bad';

interface Props {
  icon: LucideIcon;
  size?: number;
  tone?: Tone;
}

/** The one quiet drawing of a page or a card, for both themes. */
export const RoundPicture = ({ icon: Icon, size = 122, tone = 'quiet' }: Props) => {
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
        backgroundColor: tone === 'quiet' ? theme.bgSub : `${color}1F`,
      }}
    >
      <Icon size={size * 0.45} strokeWidth={size > 80 ? 1.25 : 1.75} color={color} />
    </View>
  );
};
