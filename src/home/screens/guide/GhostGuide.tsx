import { View } from 'react-native';
import { GhostCard } from '@/component/loading/GhostCard';

/** What newcomers alone can earn with: a product, and the way into it. */
export const productHeight = 150;

/** Stands where the guide will be, and is as high. */
export const GhostGuide = () => (
  <View style={{ gap: 12, paddingHorizontal: 16 }}>
    <GhostCard height={176} />
    <GhostCard height={productHeight} />
  </View>
);
