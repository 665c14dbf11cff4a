/*
 * Draws a pressable row with a title and an arrow, and leaves it to the caller's `onPress` what a
 * press does.
 */
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { Pressable, Text } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';

interface Props {
  title: string;
  onPress: () => void;
}

export const AboutRow = ({ title, onPress }: Props) => {
  const style = useStyle(styles);
  return (
    <Pressable role="button" onPress={onPress} style={({ pressed }) => [style.row, pressed && style.pressed]}>
      <Text style={style.title}>{title}</Text>
      <ChevronRight size={20} color={useTheme().c_AEB2BD_5C6068} />
    </Pressable>
  );
};

/**
 * `flex: 1` gives the title the free width, which keeps the arrow at the right edge. `minHeight`
 * lets the row grow with a larger title.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  pressed: { backgroundColor: t.c_F8F9FB_17191C },
  title: { flex: 1, fontSize: 16, color: t.c_292C33_FFFFFF },
}));
