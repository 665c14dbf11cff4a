/*
 * Draws a pressable row without a frame: an icon on a filled square or a picture of the caller's,
 * then a title with an optional mark, an optional description and an arrow. Only the theme and the
 * props determine what it shows.
 */
import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  /**
   * Required even with a `picture`, as it is the fallback when an expression such as `url &&
   * <Image />` yields nothing.
   */
  icon: LucideIcon;
  /** Shown instead of the icon, unless it is falsy. */
  picture?: ReactNode;
  title: string;
  /** A small view next to the title. */
  mark?: ReactNode;
  /**
   * Rendered inside a `Text`, so nested texts inherit its font and colour. Only undefined omits
   * the line.
   */
  text?: ReactNode;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A row with an icon and description that opens a page. */
export const IconRow = ({ icon: Icon, picture, title, mark, text, onPress, ...props }: Props) => {
  // `props` holds just `style` here, since the other props are taken out by name above.
  const style = useStyle(styles);
  const { accent, secondarySub } = useTheme();
  return (
    <TouchableOpacity role="button" onPress={onPress} style={[style.row, props.style]}>
      {picture || (
        <View style={style.picture}>
          <Icon size={20} color={accent} />
        </View>
      )}
      <View style={style.texts}>
        <View style={style.titleLine}>
          <Text style={style.title}>{title}</Text>
          {mark}
        </View>
        {text !== undefined && <Text style={style.text}>{text}</Text>}
      </View>
      <ForwardArrow size={16} color={secondarySub} />
    </TouchableOpacity>
  );
};

/**
 * `titleLine` wraps, so a mark that doesn't fit beside a long title moves below it. Otherwise
 * `baseline` lines up their letters despite different font sizes.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 72, paddingVertical: 12, flexDirection: 'row', alignItems: 'center', gap: 12 },
  picture: {
    width: 40,
    height: 40,
    borderRadius: corner.card,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  texts: { flex: 1, gap: 2 },
  titleLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
