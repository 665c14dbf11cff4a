// Spare: not used by any page at present.

import CircleX from 'lucide-react-native/icons/circle-x';
import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { Numeric } from '@/network/number/SafeDecimal';
import { LabelInput2 } from './LabelInput2';

interface Props {
  label: string;
  value: string;
  onTextChanged: (text: string) => void;
  precision?: number;
  maxValue?: Numeric;
  labelBG?: string;
  style?: StyleProp<ViewStyle>;
}

/** A number field with a clear button. */
export const ClearInput = (props: Props) => {
  const st = useStr();
  const { secondarySub } = useTheme();
  // For an empty `value` this returns `false`, which React renders as nothing, so the button only
  // exists while there is something to clear. Pressing it sends '' through the same callback as
  // typing. The text therefore disappears only once the caller passes the new `value`.
  const clear = () =>
    props.value !== '' && (
      <TouchableOpacity
        aria-label={st('input_clear')}
        hitSlop={12}
        style={{ paddingHorizontal: 12 }}
        onPress={() => props.onTextChanged('')}
      >
        <CircleX size={16} color={secondarySub} />
      </TouchableOpacity>
    );
  // `renderSuffixView` comes after the spread, so nothing in `props` can replace the clear button.
  return <LabelInput2 {...props} renderSuffixView={clear} />;
};
