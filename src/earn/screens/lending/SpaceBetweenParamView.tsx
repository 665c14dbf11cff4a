/*
 * Draws names and values as rows, the name on the left and the value aligned to the right. The
 * list turns each pair into a row and hands the same text styles to all of them, and a row can
 * also be used on its own.
 */
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Styles {
  leftStyle?: StyleProp<TextStyle>;
  rightStyle?: StyleProp<TextStyle>;
}

interface RowProps extends Styles {
  leftTitle: string;
  rightTitle: string;
  viewStyle?: StyleProp<ViewStyle>;
}

/** Two texts, each in one half of the width. */
export const SpaceBetweenParamRow = ({ leftTitle, rightTitle, ...props }: RowProps) => {
  const style = useStyle(styles);
  // Styles from the props come last in each array, so they override the defaults. Only the value
  // can be selected for copying.
  return (
    <View style={[style.row, props.viewStyle]}>
      <Text style={[style.text, props.leftStyle]}>{leftTitle}</Text>
      <Text selectable style={[style.text, style.end, props.rightStyle]}>
        {rightTitle}
      </Text>
    </View>
  );
};

export interface ParamPair {
  left: string;
  right: string;
}

/**
 * `itemViewStyle` reaches each row as its `viewStyle`.
 */
interface Props extends Styles {
  params: readonly ParamPair[];
  itemViewStyle?: StyleProp<ViewStyle>;
}

/** List of names and values. Names can occur more than once. */
export const SpaceBetweenParamView = ({ params, itemViewStyle, ...textStyles }: Props) => (
  <View>
    {params.map(({ left, right }, index) => (
      <SpaceBetweenParamRow
        key={[left, index].join(' ')}
        leftTitle={left}
        rightTitle={right}
        viewStyle={itemViewStyle}
        {...textStyles}
      />
    ))}
  </View>
);

/**
 * With `flex: 1` on both texts, a long one wraps within its half instead of squeezing the other.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 4 },
  text: { flex: 1, ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  end: { textAlign: 'right' },
}));
