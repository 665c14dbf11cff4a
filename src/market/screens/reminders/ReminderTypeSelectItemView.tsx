/*
 * Draws one option of a radio group as a pressable frame with a title and a round mark. It keeps
 * no state: `isHighLight` from the parent sets the mark, the frame's colour and `aria-checked`
 * together, and a press only calls `onItemPress`.
 */
import Circle from 'lucide-react-native/icons/circle';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import type { ReactNode } from 'react';
import { Pressable, Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

export interface ReminderTypeSelectItem {
  /**
   * Must differ from the titles of the other options in a group, as `ReminderTypeSelectView` uses
   * it as the React key.
   */
  title: string;
  /** The option is selected. */
  isHighLight: boolean;
  /** Replaces the visible title. Screen readers still read `title`. */
  titleElement?: ReactNode;
}

interface Props extends ReminderTypeSelectItem {
  onItemPress: () => void;
}

/** Radio button with a frame. */
export const ReminderTypeSelectItemView = ({ title, isHighLight, titleElement, onItemPress }: Props) => {
  const theme = useTheme();
  const style = useStyle(styles);
  const Mark = isHighLight ? CircleCheck : Circle;
  return (
    <Pressable
      role="radio"
      aria-checked={isHighLight}
      aria-label={title}
      onPress={onItemPress}
      style={({ pressed }) => [style.row, isHighLight && style.highLight, pressed && style.pressed]}
    >
      <View style={style.title}>{titleElement ?? <Text style={style.text}>{title}</Text>}</View>
      <Mark size={20} color={isHighLight ? theme.velkor : theme.secondary} />
    </Pressable>
  );
};

/**
 * The border is 1 wide in both states, so selecting an option changes colours but doesn't move the
 * layout. A press changes only the background, so the selection stays visible.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.divider,
  },
  highLight: { borderColor: t.velkor },
  pressed: { backgroundColor: t.bgInfo },
  title: { flex: 1 },
  text: { ...font.body, color: t.accent },
}));
