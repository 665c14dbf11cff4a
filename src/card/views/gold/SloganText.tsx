import { useWindowDimensions } from 'react-native';
import { gold } from './gold';
import { GradientStrokeText } from './GradientStrokeText';

/** How wide a letter is, in shares of its size. */
const letterShare = 0.56;

/** A few words in large letters, on one line in every language. */
export const SloganText = ({ text }: { text: string }) => {
  const { width } = useWindowDimensions();
  const fontSize = Math.min(34, (width - 40) / (text.length * letterShare || 1));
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
