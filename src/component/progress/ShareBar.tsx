import { type StyleProp, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { numberOf } from '@/network/answer/fields';

interface Props {
  /** From 0 to 1; more than all is drawn as all. What isn't known leaves the bar empty. */
  share: number | undefined;
  /** Says what it shows to those who can't see it. Beside a figure that says the same it needs none. */
  label?: string;
  color?: string;
  height?: number;
  style?: StyleProp<ViewStyle>;
}

/** How much of a whole something is, as a bar that is filled so far. */
export const ShareBar = ({ share, label, color, height = 4, style }: Props) => {
  const own = useStyle(styles);
  const { accent } = useTheme();
  const percent = numberOf(Math.min(1, Math.max(0, share ?? 0))) * 100;
  return (
    <View
      {...(label === undefined
        ? { 'aria-hidden': true }
        : {
            role: 'progressbar',
            'aria-label': label,
            'aria-valuemin': 0,
            'aria-valuemax': 100,
            'aria-valuenow': Math.round(percent),
          })}
      style={[own.whole, { height, borderRadius: height / 2 }, style]}
    >
      <View
        style={{ width: `${percent}%`, height, borderRadius: height / 2, backgroundColor: color ?? accent }}
      />
    </View>
  );
};

const styles = createStyles((t) => ({ whole: { overflow: 'hidden', backgroundColor: t.fill } }));
