import { View } from 'react-native';
import { SkeletonCard } from '@/component/loading/SkeletonCard';

/** What newcomers alone can earn with: a product, and the way into it. */
export const productHeight = 150;

/** Stands where the guide will be, and is as high. */
export const SkeletonGuide = () => (
  <View style={{ gap: 12, paddingHorizontal: 16 }}>
    <SkeletonCard height={176} />
    <SkeletonCard height={productHeight} />
  </View>
);
