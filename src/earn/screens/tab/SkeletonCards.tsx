import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { SkeletonCard } from '@/component/loading/SkeletonCard';

const cards = [1, 2, 3, 4];

/** Stand where the cards of a list will be. */
export const SkeletonCards = () => {
  const st = useStr();
  return (
    <View role="status" aria-label={st('common_loading')} style={{ gap: 12 }}>
      {cards.map((card) => (
        <SkeletonCard key={card} height={72} />
      ))}
    </View>
  );
};

/** Stands where a page of the tab will be. */
export const SkeletonPage = () => (
  <View style={{ flex: 1, paddingHorizontal: 16, paddingTop: 8 }}>
    <SkeletonCards />
  </View>
);
