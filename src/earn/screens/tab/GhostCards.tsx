import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { GhostCard } from '@/component/loading/GhostCard';

const cards = [1, 2, 3, 4];

/** Stand where the cards of a list will be. */
export const GhostCards = () => {
  const st = useStr();
  return (
    <View role="status" aria-label={st('common_loading')} style={{ gap: 12 }}>
      {cards.map((card) => (
        <GhostCard key={card} height={72} />
      ))}
    </View>
  );
};

/** Stands where a page of the tab will be. */
export const GhostPage = () => (
  <View style={{ flex: 1, paddingHorizontal: 16, paddingTop: 8 }}>
    <GhostCards />
  </View>
);
