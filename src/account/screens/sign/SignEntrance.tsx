import type { LucideIcon } from 'lucide-react-native';
import { Text } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { EntranceButton } from './EntranceButton';

interface Props {
  icon: LucideIcon;
  title: string;
  /** The way that most likely suits the user. */
  isMain: boolean;
  /** The user came in this way the last time. */
  isLastUsed: boolean;
  onPress: () => void;
}

/** One way into an account. */
export const SignEntrance = ({ icon: Icon, title, isMain, isLastUsed, onPress }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const color = isMain ? theme.whiteFont : theme.accent;
  return (
    <EntranceButton isLastUsed={isLastUsed} onPress={onPress} style={isMain && style.main}>
      <Icon size={20} color={color} />
      <Text style={[style.title, { color }]}>{title}</Text>
    </EntranceButton>
  );
};

const styles = createStyles((t) => ({
  main: { borderColor: t.velkor, backgroundColor: t.velkor },
  title: { flexShrink: 1, fontSize: 16, lineHeight: 20, fontWeight: '600' },
}));
