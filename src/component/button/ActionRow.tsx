import type { LucideIcon } from 'lucide-react-native';
import { Platform, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from './TouchableOpacity';

interface Props {
  actions: readonly (readonly [title: PlainMessageId, icon: LucideIcon, open: () => void])[];
  /** Horizontal gap between the buttons. */
  gap?: number;
  style?: StyleProp<ViewStyle>;
  actionStyle?: StyleProp<ViewStyle>;
}

/** A row of buttons with icons. */
export const ActionRow = ({ actions, gap = 0, style, actionStyle }: Props) => {
  const st = useStr();
  const defaultStyle = useStyle(styles);
  const { accent } = useTheme();
  const half = Math.ceil(actions.length / 2);
  return (
    <View style={[defaultStyle.row, { columnGap: gap }, style]}>
      {[actions.slice(0, half), actions.slice(half)].map((part) => (
        <View key={part[0]?.[0] ?? ''} style={[defaultStyle.half, { flexGrow: part.length, columnGap: gap }]}>
          {part.map(([title, Icon, open]) => (
            <TouchableOpacity key={title} onPress={open} style={[defaultStyle.action, actionStyle]}>
              <Icon size={24} color={accent} strokeWidth={1.75} />
              <Text numberOfLines={2} style={defaultStyle.title}>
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
  // With long texts or large fonts, the second half wraps below the first.
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    rowGap: 8,
    // Limits the width on phones, where a half would otherwise take the full row instead of wrapping its texts.
    overflow: Platform.OS === 'web' ? undefined : 'scroll',
  },
  half: { flexDirection: 'row' },
  action: { flexGrow: 1, minWidth: 48, minHeight: 56, alignItems: 'center', gap: 4, paddingHorizontal: 4 },
  title: { ...font.label, textAlign: 'center', color: t.accent },
}));
