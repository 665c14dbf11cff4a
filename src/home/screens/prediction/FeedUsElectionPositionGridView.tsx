import { View } from 'react-native';
import { FigureGrid, type GridValue } from '@/component/row/FigureGrid';

export const FeedUsElectionPositionGridView = ({ items }: { items: readonly GridValue[] }) => (
  <View style={{ paddingTop: 11 }}>
    <FigureGrid figures={items} />
  </View>
);
