import { Platform, View } from 'react-native';
import Animated, { interpolate, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Card } from '@/card/terms';
import { CardFace } from '@/card/views/CardFace';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { AnimatedStep } from './AnimatedStep';
import { useCardScrolling } from './useCardScrolling';

/** Scale of the cards beside the selected one. */
const CARD_ADJACENT_ITEM_SCALE = 0.9;
/** Visible width of the next card on phones. */
const NEXT_CARD_OFFSET = 16;
/** Maximum space between two cards. In wide windows, it leaves more of the next card visible, which can be clicked there. */
const maxGap = 30;

/** Browsers don't support `snapToInterval`, by which phones stop at each card. */
const browserStyles: { row?: object; slot?: object } =
  Platform.OS === 'web'
    ? { row: { scrollSnapType: 'x mandatory' }, slot: { scrollSnapAlign: 'center' } }
    : {};

interface CarouselItemProps {
  card: Card;
  index: number;
  width: number;
  /** Scroll position, counted in cards. */
  position: SharedValue<number>;
  onPress: () => void;
}

const CarouselItem = ({ card, index, width, position, onPress }: CarouselItemProps) => {
  const direction = useRightToLeft() ? -1 : 1;
  const inset = ((1 - CARD_ADJACENT_ITEM_SCALE) * width) / 2;
  const size = useAnimatedStyle(() => {
    const distance = index - position.get();
    return {
      transform: [
        // Moves smaller cards towards the selected one, so that the gap stays the same.
        {
          translateX: interpolate(distance, [-1, 0, 1], [inset * direction, 0, -inset * direction], 'clamp'),
        },
        { scale: interpolate(Math.abs(distance), [0, 1], [1, CARD_ADJACENT_ITEM_SCALE], 'clamp') },
      ],
    };
  });
  return (
    <View style={browserStyles.slot}>
      <Animated.View style={[{ width }, size]}>
        <TouchableOpacity onPress={onPress}>
          <CardFace card={card} width={width} />
        </TouchableOpacity>
      </Animated.View>
    </View>
  );
};

interface Props {
  cards: readonly Card[];
  /** Index of the selected card. */
  shown: number;
  onShow: (index: number) => void;
  /** Called for a tap on the selected card. A tap on another one selects it. */
  onPress: (card: Card) => void;
}

const Carousel = ({ cards, shown, onShow, onPress }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { card_width: width, ...cardSize } = usePayCardSize();
  // `carousel_padding_horizontal` is the sum of both sides.
  const horizontalPadding = cardSize.carousel_padding_horizontal / 2;
  const gap = Math.min(horizontalPadding - NEXT_CARD_OFFSET, maxGap);
  const step = width + gap;
  const { scroller, position, scrollHandler, selectVisibleCard } = useCardScrolling({
    cardCount: cards.length,
    step,
    shown,
    onShow,
  });
  return (
    <View>
      <Animated.ScrollView
        ref={scroller}
        horizontal
        scrollEnabled={cards.length > 1}
        snapToInterval={step}
        decelerationRate="fast"
        showsHorizontalScrollIndicator={false}
        style={browserStyles.row}
        scrollEventThrottle={16}
        onScroll={scrollHandler}
        onMomentumScrollEnd={({ nativeEvent }) => selectVisibleCard(nativeEvent.contentOffset.x)}
        contentContainerStyle={{
          gap,
          paddingHorizontal: horizontalPadding,
          paddingVertical: cardSize.carousel_padding_vertical,
        }}
      >
        {cards.map((card, index) => (
          <CarouselItem
            key={card.card_id}
            {...{ card, index, width, position }}
            onPress={() => (index === shown ? onPress(card) : onShow(index))}
          />
        ))}
      </Animated.ScrollView>
      {cards.length > 1 && (
        <View aria-hidden style={style.indicators}>
          {cards.map(({ card_id }, index) => (
            <AnimatedStep key={card_id} active={index === shown} color={accent} />
          ))}
        </View>
      )}
    </View>
  );
};

/** The user's cards, with the selected one in the middle. */
export const CardCarousel = (props: Props) => (
  // When cards are added, browsers scroll along with the old one and would select it again. A new key resets the position.
  <Carousel key={props.cards.map(({ card_id }) => card_id).join()} {...props} />
);

const styles = createStyles(() => ({
  indicators: { height: 12, flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'center', gap: 4 },
}));
