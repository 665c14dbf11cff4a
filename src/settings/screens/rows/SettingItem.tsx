/*
 * Provides a pressable settings row and the parts for its end. `SettingItem` renders whatever is
 * passed as `right`, or a plain `SettingItemRight` with its arrow. `SettingItemRightText` puts a
 * text in front of the same arrow, and `RedDot` is a mark that callers can place themselves.
 */
import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ForwardArrow } from '@/component/icon/arrows';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { HorizontalDivider } from '@/component/view/lines';

export interface SettingItemProps {
  icon?: LucideIcon;
  title: string;
  /** What stands at the end of the row; an arrow where nothing is given. */
  right?: ReactNode;
  noDivider?: boolean;
  onPress?: () => void;
}

/** A row of a list of settings. */
export const SettingItem = ({ icon: Icon, title, right, noDivider = false, onPress }: SettingItemProps) => {
  const style = useStyle(styles);
  const { c_292C33_FFFFFF: ink } = useTheme();
  // `??` replaces just null and undefined, so `right={false}` leaves the end of the row empty,
  // without an arrow.
  return (
    <>
      <TouchableOpacity onPress={onPress} style={style.row}>
        {Icon && <Icon size={20} color={ink} />}
        <Text style={style.title}>{title}</Text>
        {right ?? <SettingItemRight />}
      </TouchableOpacity>
      {!noDivider && <HorizontalDivider />}
    </>
  );
};

/**
 * `flexShrink` lets this part give way when the row is narrow; children stand before the arrow.
 */
export const SettingItemRight = ({ children }: { children?: ReactNode }) => {
  const { secondarySub } = useTheme();
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', flexShrink: 1 }}>
      {children}
      <ForwardArrow size={20} color={secondarySub} />
    </View>
  );
};

/**
 * The text is limited to one line and may shrink, so a long value is cut off instead of pushing
 * the arrow out of the row.
 */
export const SettingItemRightText = ({
  text,
  textStyle,
}: {
  text?: string;
  textStyle?: StyleProp<TextStyle>;
}) => (
  <SettingItemRight>
    <Text numberOfLines={1} style={[useStyle(styles).value, textStyle]}>
      {text}
    </Text>
  </SettingItemRight>
);

/** Something new. */
export const RedDot = ({ style }: { style?: StyleProp<ViewStyle> }) => {
  const { red } = useTheme();
  return <View style={[{ width: 8, height: 8, borderRadius: 4, backgroundColor: red }, style]} />;
};

const styles = createStyles((t) => ({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  title: { flex: 1, fontSize: 16, lineHeight: 22, color: t.c_292C33_FFFFFF },
  value: { flexShrink: 1, fontSize: 14, color: t.secondary },
}));
