import type { LucideIcon } from 'lucide-react-native';
import { Text, View } from 'react-native';
import { useStr } from '@/app/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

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
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const color = isMain ? theme.whiteFont : theme.c_292C33_FFFFFF;
  return (
    <TouchableOpacity onPress={onPress} style={[style.button, isMain && style.main]}>
      <Icon size={20} color={color} />
      <Text style={[style.title, { color }]}>{title}</Text>
      {isLastUsed && (
        <View style={style.badge}>
          <Text style={style.badgeText}>{st('sign_last_used')}</Text>
        </View>
      )}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  button: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: 8,
    borderColor: t.inputBorderColor,
  },
  main: { borderColor: t.velkor, backgroundColor: t.velkor },
  title: { flexShrink: 1, fontSize: 16, lineHeight: 20, fontWeight: '600' },
  badge: {
    position: 'absolute',
    top: -9,
    end: 12,
    paddingHorizontal: 8,
    paddingVertical: 1,
    borderRadius: 4,
    backgroundColor: t.c_292C33_FFFFFF,
  },
  badgeText: { fontSize: 11, lineHeight: 16, color: t.c_FFFFFF_121317 },
}));
