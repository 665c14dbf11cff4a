import { useWindowDimensions } from 'react-native';
import { CARD_SIZE } from './cardLooks';

/** How wide the screen is that cards are drawn for. */
const designWidth = 375;
/** On wider windows a card stays one that fits the hand. */
const widest = 480;

/** How large cards are, and the room that their carousel leaves around the one in front. */
export const usePayCardSize = () => {
  const { width: screenWidth } = useWindowDimensions();
  const room = Math.min(screenWidth, widest);
  const shape = CARD_SIZE.height / CARD_SIZE.width;
  const card_width = (room * CARD_SIZE.width) / designWidth;
  const card_height = card_width * shape;
  const carousel_height = room * shape;
  return {
    screenWidth,
    card_width,
    card_height,
    /** On both sides together. */
    carousel_padding_horizontal: screenWidth - card_width,
    carousel_height,
    /** Above the card, and once more below it. */
    carousel_padding_vertical: (carousel_height - card_height) / 2,
  };
};
