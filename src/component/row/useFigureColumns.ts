import { useWindowDimensions } from 'react-native';

const two = { columns: 2, width: '50%' } as const;
const three = { columns: 3, width: '33.33%' } as const;

/** Number of columns, which is lower with large fonts. */
export const useFigureColumns = () => (useWindowDimensions().fontScale > 1.2 ? two : three);
