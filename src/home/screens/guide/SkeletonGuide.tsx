import { View } from 'react-native';
import { SkeletonCard } from '@/component/loading/SkeletonCard';

/** Height of the product for newcomers. */
export const productHeight = 150;

/** Skeleton of `HomeGuide`, with the same height. */
export const SkeletonGuide = () => (
  <View style={{ gap: 12, paddingHorizontal: 16 }}>
    <SkeletonCard height={176} />
    <SkeletonCard height={productHeight} />
  </View>
);
