import { View } from 'react-native';
import { FigureGrid, type GridValue } from '@/component/row/FigureGrid';

/** Key figures of the user's order in a prediction market. */
export const FeedUsElectionPositionGridView = ({ items }: { items: readonly GridValue[] }) => (
  <View style={{ paddingTop: 11 }}>
    <FigureGrid figures={items} />
  </View>
);
