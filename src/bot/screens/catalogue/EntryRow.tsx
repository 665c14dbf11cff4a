import type { LucideIcon } from 'lucide-react-native';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  icon: LucideIcon;
  title: string;
  text?: string;
  /** How many people use it; 0 while that isn't known. */
  users?: number;
  onPress: () => void;
}

/** A kind of bot with what it does, across the whole width. */
export const EntryRow = ({ icon: Icon, title, text, users = 0, onPress }: Props) => {
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  const { accent, secondarySub } = useTheme();
  return (
    <TouchableOpacity role="button" onPress={onPress} style={style.row}>
      <View style={style.picture}>
        <Icon size={20} color={accent} />
      </View>
      <View style={style.words}>
        <View style={style.head}>
          <Text style={style.title}>{title}</Text>
          {users > 0 && (
            <Text style={style.users}>{$st('bot_menu_users', { count: $num(users, { short: true }) })}</Text>
          )}
        </View>
        {text !== undefined && <Text style={style.text}>{text}</Text>}
      </View>
      <ForwardArrow size={16} color={secondarySub} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 72, paddingVertical: 12, flexDirection: 'row', alignItems: 'center', gap: 12 },
  picture: {
    width: 40,
    height: 40,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  words: { flex: 1, gap: 2 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8 },
  users: { fontSize: 12, lineHeight: 16, color: t.secondary },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  text: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
