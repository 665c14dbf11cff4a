import { View } from 'react-native';
import { SkeletonCard } from '@/component/loading/SkeletonCard';

/** Stands where offers will be, and the marks that count them. */
export const SkeletonOffer = () => (
  <View style={{ paddingHorizontal: 16, paddingBottom: 12 }}>
    <SkeletonCard height={112} />
  </View>
);
