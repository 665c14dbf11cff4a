import type { LucideIcon } from 'lucide-react-native';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from './TouchableOpacity';

interface Props {
  actions: readonly (readonly [title: PlainMessageId, icon: LucideIcon, open: () => void])[];
  style?: StyleProp<ViewStyle>;
  actionStyle?: StyleProp<ViewStyle>;
}

/** What can be done, side by side. */
export const ActionRow = ({ actions, style, actionStyle }: Props) => {
  const st = useStr();
  const own = useStyle(styles);
  const { accent } = useTheme();
  return (
    <View style={[own.row, style]}>
      {actions.map(([title, Icon, open]) => (
        <TouchableOpacity key={title} onPress={open} style={[own.action, actionStyle]}>
          <Icon size={24} color={accent} strokeWidth={1.75} />
          <Text numberOfLines={2} style={own.title}>
            {st(title)}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  // Equal places, until a word needs more: then the last ones go below.
  row: { flexDirection: 'row', flexWrap: 'wrap' },
  action: { flexGrow: 1, minWidth: 54, minHeight: 56, alignItems: 'center', gap: 4, paddingHorizontal: 2 },
  title: { fontSize: 12, lineHeight: 16, textAlign: 'center', color: t.accent },
}));
