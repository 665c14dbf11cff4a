/*
 * Builds the rows of a settings list and the small parts that go with them. A row has a name side
 * and a state side, and the font scale decides which of the two holds the current value. The whole
 * row is one touch target, and its divider is drawn outside of it. `SettingItemRight` reuses the
 * arrow and the state layout, so custom content lines up with the default.
 */
import type { LucideIcon } from 'lucide-react-native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import type { ReactNode } from 'react';
import {
  type StyleProp,
  Text,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { HorizontalDivider } from '@/component/layout/lines';
import { TagView } from '@/component/text/TagView';

export interface SettingItemProps {
  icon?: LucideIcon;
  title: string;
  /** A short label next to the title. */
  tag?: string;
  /** The current value. */
  value?: string;
  /** Shows a check mark. */
  isOn?: boolean;
  /** Replaces the arrow at the end. */
  right?: ReactNode;
  noDivider?: boolean;
  onPress: () => void;
}

/** A row in a list of settings, with its current value. */
export const SettingItem = ({ icon: Icon, title, tag, value, isOn = false, ...props }: SettingItemProps) => {
  const { right, noDivider = false, onPress } = props;
  const style = useStyle(styles);
  const theme = useTheme();
  // With large fonts, places the value below the title.
  const isBelow = useWindowDimensions().fontScale > 1.2;
  // The value moves only above a font scale of 1.2: at exactly 1.2 it stays at the end, at 1.3 it
  // gets a line below the title. The check mark is added to the arrow rather than replacing it. As
  // `??` only replaces null and undefined, passing `false` as `right` leaves the arrow out.
  return (
    <>
      <TouchableOpacity onPress={onPress} style={style.row}>
        {Icon && <Icon size={20} color={theme.accent} style={style.icon} />}
        <View style={style.name}>
          <Text style={style.title}>{title}</Text>
          {tag !== undefined && <TagView>{tag}</TagView>}
          {isBelow && value !== undefined && <SettingValue text={value} textStyle={style.below} />}
        </View>
        <View style={style.state}>
          {!isBelow && value !== undefined && <SettingValue text={value} />}
          {isOn && <CircleCheck size={20} color={theme.green} style={style.icon} />}
          {right ?? <Arrow />}
        </View>
      </TouchableOpacity>
      {!noDivider && <HorizontalDivider />}
    </>
  );
};

/**
 * `styles` is defined further down, which works because it is only read while rendering, after the
 * module has been evaluated.
 */
const Arrow = () => <ForwardArrow size={20} color={useTheme().secondarySub} style={useStyle(styles).icon} />;

/**
 * Stays on one line, so long values are cut off. `textStyle` comes last and wins over the default
 * style.
 */
export const SettingValue = ({ text, textStyle }: { text?: string; textStyle?: StyleProp<TextStyle> }) => (
  <Text numberOfLines={1} style={[useStyle(styles).value, textStyle]}>
    {text}
  </Text>
);

/** Content for `right` of `SettingItem` that keeps the arrow. */
export const SettingItemRight = ({ children }: { children?: ReactNode }) => (
  <View style={useStyle(styles).state}>
    {children}
    <Arrow />
  </View>
);

/** Marks unread content. */
export const RedDot = ({ style }: { style?: StyleProp<ViewStyle> }) => {
  const { error } = useTheme();
  return <View style={[{ width: 8, height: 8, borderRadius: 4, backgroundColor: error }, style]} />;
};

/**
 * `name` keeps at least a quarter of the width, however long the value is, while `state` shrinks.
 * `below` fills a whole line, which the wrapping `name` then places under title and tag.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  icon: { flexShrink: 0 },
  name: {
    flex: 1,
    minWidth: '25%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 8,
  },
  title: { flexShrink: 1, ...font.large, color: t.accent },
  below: { flexBasis: '100%' },
  state: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  value: { flexShrink: 1, ...font.body, fontVariant: ['tabular-nums'], color: t.secondary },
}));
