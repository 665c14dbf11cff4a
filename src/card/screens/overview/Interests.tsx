import { ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Card } from '@/card/terms';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { FramedLink } from '@/component/row/FramedLink';
import { columnsFor, useInterests } from './cardInterests';
import { InterestTile } from './InterestTile';
import { useVipGuide } from './useVipGuide';

const edge = 16;
const gap = 8;

interface Props {
  card: Card;
  /** A fraction. */
  apr?: string;
}

/** What else the card brings: as many tiles as there is room for, and the way to all. */
export const Interests = ({ card, apr }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { width, fontScale } = useWindowDimensions();
  const interests = useInterests(card, apr);
  const guided = useVipGuide(card);
  const [first, ...others] = interests;
  if (first && !others.length)
    return (
      <FramedLink
        icon={first.icon}
        title={first.title}
        text={first.sub}
        onPress={first.action}
        style={{ marginHorizontal: edge }}
      />
    );
  const most = columnsFor(fontScale);
  const hasMore = interests.length > most;
  const inRow = hasMore ? most : interests.length;
  const share = (width - 2 * edge - (inRow - 1) * gap) / inRow;
  return (
    <View>
      <View style={style.head}>
        <Text role="heading" style={style.title}>
          {st('pay_card_interests_title')}
        </Text>
        {hasMore && (
          <TouchableOpacity
            hitSlop={12}
            onPress={() => navigate('PayCardInterestsMore', { card_id: card.card_id })}
            style={style.all}
          >
            <Text style={style.allText}>{st('card_benefits_all')}</Text>
            <ForwardArrow size={14} color={secondary} />
          </TouchableOpacity>
        )}
      </View>
      <ScrollView
        horizontal
        scrollEnabled={hasMore}
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={style.row}
      >
        {interests.map(({ key, ...interest }, place) => (
          <View key={key} ref={place ? undefined : guided} style={style.place}>
            <InterestTile
              {...interest}
              isVip={card.card_type === 'VIP'}
              // The next one looks round the corner.
              width={hasMore ? share - 6 : share}
            />
          </View>
        ))}
      </ScrollView>
    </View>
  );
};

const styles = createStyles((t) => ({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: edge,
    marginBottom: 12,
  },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  all: { flexDirection: 'row', alignItems: 'center' },
  allText: { ...font.body, color: t.secondary },
  // All as high as the highest.
  place: { flexDirection: 'row' },
  row: { gap, paddingHorizontal: edge },
}));
