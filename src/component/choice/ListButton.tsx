/*
 * Shows one option at a time and moves to the next on each tap. The index lives in the component,
 * which tells the caller about each change but takes no later corrections from it.
 */
import type { LucideIcon } from 'lucide-react-native';
import { useState } from 'react';
import { type StyleProp, Text, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  /** Index of the initial option. */
  defaultIndex: number;
  items: readonly { title: string }[];
  onItemSelect: (index: number) => void;
  icon: LucideIcon;
  viewStyle?: StyleProp<ViewStyle>;
}

/** A compact choice: each tap selects the next option. */
export const ListButton = ({ defaultIndex, items, onItemSelect, icon: Icon, viewStyle }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  // Only the first render reads defaultIndex. A later change of that prop doesn't move the
  // selection.
  const [index, setIndex] = useState(defaultIndex);
  const select = () => {
    // Wraps round at the end: with three items, index 2 gives (2 + 1) % 3 = 0.
    const next = (index + 1) % items.length;
    setIndex(next);
    onItemSelect(next);
  };
  return (
    <TouchableOpacity role="button" hitSlop={7} onPress={select} style={[style.button, viewStyle]}>
      <Text style={style.title}>{items[index]?.title}</Text>
      <Icon size={12} color={accent} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  button: {
    height: 30,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 12,
    borderRadius: 15,
    backgroundColor: t.bgInfo,
  },
  title: { ...font.label, fontWeight: '600', color: t.accent },
}));
