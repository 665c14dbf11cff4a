import { View } from 'react-native';
import { GhostCard } from '@/component/loading/GhostCard';

/** Stands where offers will be, and the marks that count them. */
export const GhostOffer = () => (
  <View style={{ paddingHorizontal: 16, paddingBottom: 12 }}>
    <GhostCard height={112} />
  </View>
);
