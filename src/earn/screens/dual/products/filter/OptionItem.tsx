/*
 * Draws one option of a filter as a pill and reports presses. It keeps no selection itself: the
 * parent has to change `selected` after `onPress`. The role tells screen readers whether options
 * exclude each other.
 */
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  text: string;
  selected: boolean;
  disable?: boolean;
  /** Whether only one of the options can be selected. */
  isSingleChoice?: boolean;
  onPress: () => void;
}

export const OptionItem = ({ text, selected, disable = false, isSingleChoice = false, onPress }: Props) => {
  const style = useStyle(styles);
  // An option can be selected and disabled at once. The disabled style comes last, so its colour
  // wins while the bold weight stays.
  return (
    <TouchableOpacity
      role={isSingleChoice ? 'radio' : 'checkbox'}
      aria-checked={selected}
      disabled={disable}
      hitSlop={2}
      onPress={onPress}
      style={[style.pill, selected && style.selected]}
    >
      <Text style={[style.text, selected && style.strong, disable && style.quiet]}>{text}</Text>
    </TouchableOpacity>
  );
};

/**
 * Four pills of 22% take 88% of a row, which leaves 12% for the gaps. Longer texts can widen a
 * pill.
 */
const styles = createStyles((t) => ({
  pill: {
    minWidth: '22%',
    minHeight: 40,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: t.frame,
  },
  selected: { borderColor: t.accent },
  text: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  strong: { fontWeight: '600', color: t.accent },
  quiet: { color: t.secondarySub },
}));
