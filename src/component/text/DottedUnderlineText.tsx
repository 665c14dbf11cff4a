import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle, View } from 'react-native';
import { font } from '@/base/theme/font';
import { useTheme } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  value: string;
  /** Explanation, which a tap opens. */
  tip?: ReactNode;
  /** Replaces the explanation by `tip`. */
  onPress?: () => void;
  textStyle?: StyleProp<TextStyle>;
  textColor?: string;
  dotColor?: string;
}

/** A term with a dotted underline that opens an explanation. Beside controls, use `TipButton`. */
export const DottedUnderlineText = ({ value, tip, onPress, textStyle, textColor, dotColor }: Props) => {
  const { secondary, secondarySub } = useTheme();
  return (
    <TouchableOpacity
      // Smaller at the top, so that it doesn't cover a field above.
      hitSlop={{ top: 8, bottom: 14, left: 14, right: 14 }}
      onPress={onPress ?? (() => showExplanation({ title: value, content: tip }))}
      style={{ alignSelf: 'flex-start' }}
    >
      <Text style={[{ ...font.label, color: textColor ?? secondary }, textStyle]}>{value}</Text>
      <View
        // React Native only draws dotted borders around a whole view, so all but the upper edge is cut off.
        style={{ height: 1, overflow: 'hidden' }}
      >
        <View
          style={{ height: 2, borderWidth: 1, borderStyle: 'dotted', borderColor: dotColor ?? secondarySub }}
        />
      </View>
    </TouchableOpacity>
  );
};
