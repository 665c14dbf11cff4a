import { View } from 'react-native';
import { type Figure, FigureGrid } from '@/component/row/FigureGrid';

export const FeedUsElectionPositionGridView = ({ items }: { items: readonly Figure[] }) => (
  <View style={{ paddingTop: 11 }}>
    <FigureGrid figures={items} />
  </View>
);
