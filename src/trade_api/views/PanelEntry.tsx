/*
 * Draws a tappable row with a title at one end and a forward arrow at the other; where it leads is
 * up to onPress.
 */
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

/** Leads from the settings of a trade page on to another page. */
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

/**
 * minHeight lets the row grow with a title of several lines, and flexShrink makes a long title
 * wrap instead of pushing the arrow out.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  title: { flexShrink: 1, ...font.large, color: t.accent },
}));
