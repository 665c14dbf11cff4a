import { useWindowDimensions } from 'react-native';
import { gold } from './gold';
import { GradientStrokeText } from './GradientStrokeText';

/** Approximate width of a letter, relative to the font size. */
const letterWidth = 0.56;

/** Short text that fits into one line in every language. */
export const SloganText = ({ text }: { text: string }) => {
  const { width } = useWindowDimensions();
  const fontSize = Math.min(34, (width - 40) / (text.length * letterWidth || 1));
  return (
    <GradientStrokeText
      text={text}
      colors={gold.shine}
      strokeWidth={1}
      strokeColor="#EAAC67"
      style={{ fontSize, lineHeight: fontSize * 1.3, fontWeight: '500' }}
    />
  );
};
