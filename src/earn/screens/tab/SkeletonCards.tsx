import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { SkeletonCard } from '@/component/loading/SkeletonCard';

const cards = [1, 2, 3, 4];

/** Placeholders for the cards of a list. */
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

/** Placeholder for a page of the tab. */
export const SkeletonPage = () => (
  <View style={{ flex: 1, paddingHorizontal: 16, paddingTop: 8 }}>
    <SkeletonCards />
  </View>
);
