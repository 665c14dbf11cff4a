import { type StyleProp, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { toNumberOrZero } from '@/network/answer/fields';

interface Props {
  /** Fraction from 0 to 1. Higher values fill the bar, and unknown ones leave it empty. */
  share: number | undefined;
  /** Accessible name. Omit it if a text next to the bar has the same information. */
  label?: string;
  color?: string;
  height?: number;
  style?: StyleProp<ViewStyle>;
}

/** A bar that shows a fraction. */
export const FractionBar = ({ share, label, color, height = 4, style }: Props) => {
  const defaultStyle = useStyle(styles);
  const { accent } = useTheme();
  const percent = toNumberOrZero(Math.min(1, Math.max(0, share ?? 0))) * 100;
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
      style={[defaultStyle.track, { height, borderRadius: height / 2 }, style]}
    >
      <View
        style={{ width: `${percent}%`, height, borderRadius: height / 2, backgroundColor: color ?? accent }}
      />
    </View>
  );
};

const styles = createStyles((t) => ({ track: { overflow: 'hidden', backgroundColor: t.fill } }));
