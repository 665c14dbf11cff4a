import { View } from 'react-native';
import { GhostCard } from '@/component/view/GhostCard';

/** Stands where offers will be. */
export const GhostOffer = () => (
  <View style={{ paddingHorizontal: 16 }}>
    <GhostCard height={116} />
  </View>
);
