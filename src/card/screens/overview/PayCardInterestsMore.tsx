import { ScrollView, useWindowDimensions, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Card } from '../../terms';
import { useCardBalance } from '../../useCards';
import { CardPage } from '../../views/CardPage';
import { InterestTile } from './InterestTile';
import { useInterests } from './cardInterests';

const edge = 16;
const gap = 8;

const All = ({ card }: { card: Card }) => {
  const style = useStyle(styles);
  const { width } = useWindowDimensions();
  const interests = useInterests(card, useCardBalance(card).balance?.apr);
  return (
    <ScrollView>
      <View style={style.grid}>
        {interests.map(({ key, ...interest }) => (
          <InterestTile
            key={key}
            {...interest}
            isVip={card.card_type === 'VIP'}
            width={(width - 2 * edge - 2 * gap) / 3}
          />
        ))}
      </View>
    </ScrollView>
  );
};

/** All that a card brings, three in a row. */
export default function PayCardInterestsMore() {
  const st = useStr();
  return (
    <CardPage title={st('pay_card_interests_title')} card_id={useParams('PayCardInterestsMore')?.card_id}>
      {(card) => <All card={card} />}
    </CardPage>
  );
}

const styles = createStyles(() => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap, rowGap: 12, paddingHorizontal: edge, paddingTop: 12 },
}));
