/*
 * Draws one cell of a shortcut grid: an icon with an optional badge over it, and an optional title
 * below. The same content goes into a pressable button or a plain view, depending on whether the
 * caller passes an action, so the home page, the list of shortcuts and the editor can share it.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PressableOpacity } from '@/component/choice/PressableOpacity';

interface Props {
  /**
   * An empty text leaves the title out, whereas a single space still renders and keeps the height
   * of a line.
   */
  title?: string;
  /** 40 × 40 points. */
  icon: ReactNode;
  badge?: ReactNode;
  action?: () => void;
}

/** A shortcut in a grid. */
export const HomeGridItem = ({ title, icon, badge, action }: Props) => {
  const style = useStyle(styles);
  const content = (
    <>
      <View style={style.icon}>
        {icon}
        {badge}
      </View>
      {title !== undefined && title !== '' && <Text style={style.title}>{title}</Text>}
    </>
  );
  // Not a disabled button: a button in the badge would be disabled with it.
  if (!action) return <View style={style.cell}>{content}</View>;
  return (
    <PressableOpacity role="button" onPress={action} style={style.cell}>
      {content}
    </PressableOpacity>
  );
};

const styles = createStyles((t) => ({
  cell: { flex: 1, alignItems: 'center' },
  icon: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  title: {
    marginTop: 4,
    ...font.label,
    color: t.accent,
    textAlign: 'center',
  },
}));
