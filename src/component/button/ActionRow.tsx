import type { LucideIcon } from 'lucide-react-native';
import { Platform, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from './TouchableOpacity';

interface Props {
  actions: readonly (readonly [title: PlainMessageId, icon: LucideIcon, open: () => void])[];
  /** Between the buttons. */
  gap?: number;
  style?: StyleProp<ViewStyle>;
  actionStyle?: StyleProp<ViewStyle>;
}

/** What can be done, side by side. */
export const ActionRow = ({ actions, gap = 0, style, actionStyle }: Props) => {
  const st = useStr();
  const own = useStyle(styles);
  const { accent } = useTheme();
  const half = Math.ceil(actions.length / 2);
  return (
    <View style={[own.row, { columnGap: gap }, style]}>
      {[actions.slice(0, half), actions.slice(half)].map((part) => (
        <View key={part[0]?.[0] ?? ''} style={[own.half, { flexGrow: part.length, columnGap: gap }]}>
          {part.map(([title, Icon, open]) => (
            <TouchableOpacity key={title} onPress={open} style={[own.action, actionStyle]}>
              <Icon size={24} color={accent} strokeWidth={1.75} />
              <Text numberOfLines={2} style={own.title}>
                {st(title)}
              </Text>
            </TouchableOpacity>
          ))}
        </View>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  // Long words and large letters bring the second half below the first.
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    rowGap: 8,
    // Phones ask a half for the width of its words only here: otherwise it wants all, and leaves room for two lines.
    overflow: Platform.OS === 'web' ? undefined : 'scroll',
  },
  half: { flexDirection: 'row' },
  action: { flexGrow: 1, minWidth: 48, minHeight: 56, alignItems: 'center', gap: 4, paddingHorizontal: 4 },
  title: { ...font.label, textAlign: 'center', color: t.accent },
}));
