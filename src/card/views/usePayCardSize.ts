import { useWindowDimensions } from 'react-native';
import { CARD_SIZE } from './cardDesigns';

/** Screen width for which the card's design size is intended. */
const designWidth = 375;
/** Maximum screen width to which cards grow. */
const maxWidth = 480;

/** Size of cards, and the space around the selected one in the carousel. */
export const usePayCardSize = () => {
  const { width: screenWidth } = useWindowDimensions();
  const availableWidth = Math.min(screenWidth, maxWidth);
  const aspectRatio = CARD_SIZE.height / CARD_SIZE.width;
  const card_width = (availableWidth * CARD_SIZE.width) / designWidth;
  const card_height = card_width * aspectRatio;
  const carousel_height = availableWidth * aspectRatio;
  return {
    screenWidth,
    card_width,
    card_height,
    /** Sum of the left and right padding. */
    carousel_padding_horizontal: screenWidth - card_width,
    carousel_height,
    /** Padding above the card, and the same below it. */
    carousel_padding_vertical: (carousel_height - card_height) / 2,
  };
};
