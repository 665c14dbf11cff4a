/*
 * Draws a cell with an icon, an optional badge and an optional title below. The cell is a button
 * only when it gets an action. Without one it is disabled and has no role, so that it can serve as
 * a mere picture whose badge takes the presses.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PressableOpacity } from '@/component/choice/PressableOpacity';

interface Props {
  /**
   * Undefined and empty both leave out the text, along with its top margin.
   */
  title?: string;
  /** 40 wide and high. */
  icon: ReactNode;
  badge?: ReactNode;
  action?: () => void;
}

/** One shortcut of a grid. */
export const HomeGridItem = ({ title, icon, badge, action }: Props) => {
  const style = useStyle(styles);
  return (
    <PressableOpacity role={action && 'button'} disabled={!action} onPress={action} style={style.cell}>
      <View style={style.icon}>
        {icon}
        {badge}
      </View>
      {title !== undefined && title !== '' && <Text style={style.title}>{title}</Text>}
    </PressableOpacity>
  );
};

const styles = createStyles((t) => ({
  cell: { flex: 1, alignItems: 'center' },
  icon: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  title: {
    marginTop: 4,
    fontSize: 12,
    lineHeight: 17,
    color: t.accent,
    textAlign: 'center',
  },
}));
