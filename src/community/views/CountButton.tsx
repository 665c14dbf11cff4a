import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  icon: ReactNode;
  /** Hidden if 0. */
  count: number;
  /** Read by screen readers instead of the displayed count, so it should contain the count. */
  label: string;
  isExpanded?: boolean;
  onPress: () => void;
}

/** Button with a count, such as for likes or comments. */
export const CountButton = ({ icon, count, label, isExpanded, onPress }: Props) => {
  const style = useStyle(styles);
  const num = useNum();
  return (
    <TouchableOpacity aria-label={label} aria-expanded={isExpanded} onPress={onPress} style={style.button}>
      {icon}
      {count > 0 && <Text style={style.count}>{num(count)}</Text>}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  button: { minWidth: 44, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  count: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
