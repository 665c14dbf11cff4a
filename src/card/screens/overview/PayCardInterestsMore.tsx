/*
 * Shows a card and a grid of all its benefits, as the page behind the link in `Interests`. The id
 * from the route gives the card, and the card with its interest rate gives the benefits. Unlike
 * the row of tiles there, the grid wraps and has no limit.
 */
import { ScrollView, useWindowDimensions, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Card } from '@/card/terms';
import { useCardBalance } from '@/card/useCards';
import { CardFace } from '@/card/views/CardFace';
import { CardPage } from '@/card/views/CardPage';
import { BenefitTile } from './BenefitTile';
import { columnsFor, useCardBenefits } from './cardBenefits';

/**
 * Side padding of the grid, which the width of the tiles takes into account.
 */
const horizontalPadding = 16;
const gap = 8;

const BenefitGrid = ({ card }: { card: Card }) => {
  const style = useStyle(styles);
  const { width, fontScale } = useWindowDimensions();
  // Tile widths are rounded down, as a sum slightly above the available width would wrap the last
  // tile. With a width of 392 and 3 columns, (392 - 32 - 16) / 3 = 114.67 becomes 114.
  const columns = columnsFor(fontScale);
  // The rate is undefined until the balance has loaded. The page doesn't wait for it.
  const benefits = useCardBenefits(card, useCardBalance(card).balance?.apr);
  return (
    <ScrollView contentContainerStyle={style.content}>
      <View style={style.card}>
        <CardFace card={card} width={240} />
      </View>
      <View style={style.grid}>
        {benefits.map(({ key, ...benefit }) => (
          <BenefitTile
            key={key}
            {...benefit}
            isVip={card.card_type === 'VIP'}
            width={Math.floor((width - 2 * horizontalPadding - (columns - 1) * gap) / columns)}
          />
        ))}
      </View>
    </ScrollView>
  );
};

/** All benefits of a card, which some names call "interests". */
export default function PayCardInterestsMore() {
  const st = useStr();
  return (
    <CardPage title={st('pay_card_interests_title')} card_id={useParams('PayCardInterestsMore')?.card_id}>
      {(card) => <BenefitGrid card={card} />}
    </CardPage>
  );
}

/**
 * `columnGap` has to be the `gap` of the width calculation, while `rowGap` can be changed freely.
 */
const styles = createStyles(() => ({
  content: { gap: 28, paddingTop: 12, paddingBottom: 32 },
  card: { alignItems: 'center' },
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: gap,
    rowGap: 12,
    paddingHorizontal: horizontalPadding,
  },
}));
