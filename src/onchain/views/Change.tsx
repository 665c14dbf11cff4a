import { Text, type TextProps } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { isKnown, useFigures } from '@/onchain/amounts';

interface Props extends TextProps {
  /** In percent, as the service tells it. */
  percent: string;
}

/** How much something has risen or fallen, in the colour that says so. */
export const Change = ({ percent, style, ...text }: Props) => {
  const own = useStyle(styles);
  const { increase, decrease, secondary } = useTheme();
  const figures = useFigures();
  const isStill = !isKnown(percent) || Number(percent) === 0;
  const moved = Number(percent) > 0 ? increase : decrease;
  return (
    <Text numberOfLines={1} {...text} style={[own.text, { color: isStill ? secondary : moved }, style]}>
      {figures.percent(percent)}
    </Text>
  );
};

const styles = createStyles(() => ({
  text: { ...font.label, fontVariant: ['tabular-nums'] },
}));
