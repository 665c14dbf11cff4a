import { View } from 'react-native';
import { SkeletonCard } from '@/component/loading/SkeletonCard';

/** Height of the earn product that `HomeGuide` offers to newcomers. */
export const productHeight = 150;

/** Skeleton of `HomeGuide`, with the same height. */
export const SkeletonGuide = () => (
  <View style={{ gap: 12, paddingHorizontal: 16 }}>
    <SkeletonCard height={176} />
    <SkeletonCard height={productHeight} />
  </View>
);
