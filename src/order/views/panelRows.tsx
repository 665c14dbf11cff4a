/*
 * Three kinds of rows for a settings panel. The entry and the value share one row style, so they
 * line up in height and spacing, while the note stacks its parts for longer content.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

// Rows above the switches in the settings of a trade page

/** Opens another page. */
export const PanelEntry = ({ title, onPress }: { title: string; onPress: () => void }) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity role="button" onPress={onPress} style={style.row}>
      <Text style={style.title}>{title}</Text>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

export const PanelValue = ({ title, value }: { title: string; value: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={style.title}>{title}</Text>
      <Text style={style.value}>{value}</Text>
    </View>
  );
};

interface NoteProps {
  title: string;
  text?: string;
  /** Shown between the title and the text. */
  children?: ReactNode;
}

export const PanelNote = ({ title, text, children }: NoteProps) => {
  const style = useStyle(styles);
  // Only an undefined text is left out: an empty string still takes a line and its gap.
  return (
    <View style={style.note}>
      <Text style={style.title}>{title}</Text>
      {children}
      {text !== undefined && <Text style={style.text}>{text}</Text>}
    </View>
  );
};

/**
 * The title may shrink and the value may not, so a long title wraps instead of pushing the value
 * or arrow out. The row then grows beyond its 52, which is only a minimum. Digits of equal width
 * keep a changing value steady.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  note: { paddingVertical: 8, gap: 8 },
  title: { flexShrink: 1, ...font.large, color: t.accent },
  text: { ...font.label, color: t.secondary },
  value: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
