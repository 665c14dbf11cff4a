/*
 * Draws a pressable row with an icon, two lines of text and an arrow, framed by a thin border. The
 * parent decides what a press does, and the row itself keeps no state.
 */
import type { LucideIcon } from 'lucide-react-native';
import { Text, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

/**
 * Both texts are shown as they are passed, so the caller has to translate them first.
 */
interface Props {
  icon: LucideIcon;
  title: string;
  text: string;
  onPress: () => void;
}

/** One way on, in a frame of its own. */
export const LinkRow = ({ icon: Icon, title, text, onPress }: Props) => {
  const style = useStyle(styles);
  const { accent, secondarySub } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      <Icon size={24} strokeWidth={1.75} color={accent} />
      <View style={style.words}>
        <Text style={style.title}>{title}</Text>
        <Text style={style.text}>{text}</Text>
      </View>
      <ForwardArrow size={20} color={secondarySub} />
    </TouchableOpacity>
  );
};

/**
 * `words` takes the width between icon and arrow. This keeps the arrow at the end of the row and
 * lets long texts wrap instead of pushing it out.
 */
const styles = createStyles((t) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    padding: 12,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: t.divider,
  },
  words: { flex: 1 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  text: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
