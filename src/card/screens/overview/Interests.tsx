/*
 * Shows the benefits that `useCardBenefits` returns for a card, in one of two layouts. A single
 * benefit becomes a framed link over the full width, and otherwise there is a heading above a
 * horizontal row of tiles. The font scale decides how many tiles fit. If there are more, the row
 * scrolls and a link opens the page with the whole list, which uses the same `useCardBenefits` and
 * `columnsFor`.
 */
import { ScrollView, Text, useWindowDimensions, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Card } from '@/card/terms';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { FramedLink } from '@/component/row/FramedLink';
import { BenefitTile } from './BenefitTile';
import { columnsFor, useCardBenefits } from './cardBenefits';
import { useVipGuide } from './useVipGuide';

/**
 * Used for the styles and also subtracted in the calculation of `tileWidth`, so both have to use
 * this constant.
 */
const horizontalPadding = 16;
/**
 * Space between tiles, which is part of `tileWidth` as well as of the row's style.
 */
const gap = 8;

interface Props {
  card: Card;
  /** Yearly interest rate as a fraction. */
  apr?: string;
  /** The tab with this card is visible. */
  isShown: boolean;
}

/** Benefits of a card as a scrollable row of tiles. Texts and routes call them "interests". */
export const Interests = ({ card, apr, isShown }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { width, fontScale } = useWindowDimensions();
  // `apr` is undefined until the parent has the balance, so the benefits are derived again when it
  // arrives.
  const benefits = useCardBenefits(card, apr);
  // For VIP cards, an animation points to the first benefit.
  const guideTargetRef = useVipGuide(card, isShown);
  // All hooks are called above this point, because the next branch returns early and React needs
  // the same hooks in each render.
  const [firstBenefit, ...otherBenefits] = benefits;
  if (firstBenefit && !otherBenefits.length)
    return (
      <FramedLink
        icon={firstBenefit.icon}
        title={firstBenefit.title}
        text={firstBenefit.sub}
        onPress={firstBenefit.action}
        style={{ marginHorizontal: horizontalPadding }}
      />
    );
  // Larger fonts need wider tiles, so the number of columns depends on the font scale and not on
  // the screen's width.
  const visibleCount = columnsFor(fontScale);
  const hasMore = benefits.length > visibleCount;
  // With fewer benefits than columns, the tiles share the whole width instead of leaving a space
  // at the end.
  const columnCount = hasMore ? visibleCount : benefits.length;
  // With a width of 390 and 3 columns, this is (390 - 32 - 16) / 3 = 114. If there are more
  // benefits, each tile is 6 narrower, so the fourth starts at 16 + 3 * (108 + 8) = 364 and shows
  // 26 of its width. Without benefits the result is infinite, but then there is no tile to use it.
  const tileWidth = (width - 2 * horizontalPadding - (columnCount - 1) * gap) / columnCount;
  return (
    <View>
      <View style={style.header}>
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
        {benefits.map(({ key, ...benefit }, index) => (
          <View key={key} ref={index ? undefined : guideTargetRef} style={style.index}>
            <BenefitTile
              {...benefit}
              isVip={card.card_type === 'VIP'}
              // Leave some space, so that the next tile is partly visible.
              width={hasMore ? tileWidth - 6 : tileWidth}
            />
          </View>
        ))}
      </ScrollView>
    </View>
  );
};

/**
 * `row` has no vertical padding, and its `gap` and side padding must match the numbers in
 * `tileWidth`. Otherwise tiles that should fit exactly would be cut off, as the row doesn't scroll
 * then.
 */
const styles = createStyles((t) => ({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: horizontalPadding,
    marginBottom: 12,
  },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  all: { flexDirection: 'row', alignItems: 'center' },
  allText: { ...font.body, color: t.secondary },
  // Makes all tiles as high as the highest.
  index: { flexDirection: 'row' },
  row: { gap, paddingHorizontal: horizontalPadding },
}));
