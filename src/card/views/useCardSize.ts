import { useWindowDimensions } from 'react-native';
import { CARD_SIZE } from './cardLooks';

/** On wide windows a card stays one that fits the hand. */
const widest = 440;
const edge = 16;

/** How large cards are: one alone fills the page, several leave room for a glimpse of the next one. */
export const useCardSize = (count: number) => {
  const { width: screenWidth } = useWindowDimensions();
  const room = Math.min(screenWidth, widest + 2 * edge);
  const width = Math.round(count > 1 ? (room * 318) / 375 : room - 2 * edge);
  return { screenWidth, width, height: Math.round((width * CARD_SIZE.height) / CARD_SIZE.width) };
};
