import { useWindowDimensions } from 'react-native';

const two = { columns: 2, width: '50%' } as const;
const three = { columns: 3, width: '33.33%' } as const;

/** Number and width of the columns in a grid of figures. Large fonts get fewer. */
export const useFigureColumns = () => (useWindowDimensions().fontScale > 1.2 ? two : three);
