/*
 * Draws a ring, which changes its color and gets a dot while `active`; it handles no taps, so the
 * touchable around it must do that and carry the checkbox role.
 */
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Round selection mark of a row. */
export const Radio = ({ active }: { active: boolean }) => {
  const style = useStyle(styles);
  return <View style={[style.ring, active && style.active]}>{active && <View style={style.dot} />}</View>;
};

const styles = createStyles((t) => ({
  ring: {
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    borderWidth: 2,
    borderColor: t.secondary,
  },
  active: { borderColor: t.velkor },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: t.velkor },
}));
