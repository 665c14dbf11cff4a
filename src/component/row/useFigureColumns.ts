import { useWindowDimensions } from 'react-native';

const two = { columns: 2, width: '50%' } as const;
const three = { columns: 3, width: '33.33%' } as const;

/** How many figures stand side by side: large letters leave room for two. */
export const useFigureColumns = () => (useWindowDimensions().fontScale > 1.2 ? two : three);
