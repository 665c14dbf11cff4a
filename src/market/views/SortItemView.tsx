/*
 * Draws a column title with an icon for its sorting and passes taps on through `onPress`. It keeps
 * no sorting state, so the arrow changes only when the parent passes a new `method`.
 */
import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import ChevronsUpDown from 'lucide-react-native/icons/chevrons-up-down';
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SortMethod } from '@/market/selection/sorting';

interface Props {
  title: string;
  /** Current sorting by this column; `unknown` if the list is sorted by another one. */
  method: SortMethod;
  onPress: () => void;
}

/**
 * Indexed by `method` during rendering. A method without an entry would leave `Icon` undefined,
 * which React can't render.
 */
const icons = {
  [SortMethod.asc]: ArrowUp,
  [SortMethod.desc]: ArrowDown,
  [SortMethod.unknown]: ChevronsUpDown,
};

/** Column title with an arrow. A tap sorts the list. */
export const SortItemView = ({ title, method, onPress }: Props) => {
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  // Both directions count as sorted and get the accent colour, so only the icon tells `asc` from
  // `desc`.
  const isSorted = method !== SortMethod.unknown;
  const Icon = icons[method];
  return (
    <TouchableOpacity
      aria-pressed={isSorted}
      hitSlop={{ top: 2, bottom: 2 }}
      onPress={onPress}
      style={style.item}
    >
      <Text maxFontSizeMultiplier={1.3} style={[style.text, isSorted && style.sorted]}>
        {title}
      </Text>
      <Icon size={12} color={isSorted ? accent : secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  item: { height: 40, flexDirection: 'row', alignItems: 'center', gap: 2 },
  text: { ...font.label, color: t.secondary },
  sorted: { color: t.accent },
}));
