import { View } from 'react-native';
import { SkeletonCard } from '@/component/loading/SkeletonCard';

/** Skeleton of an offer and the dots of the carousel. */
export const SkeletonOffer = () => (
  <View style={{ paddingHorizontal: 16, paddingBottom: 12 }}>
    <SkeletonCard height={112} />
  </View>
);
