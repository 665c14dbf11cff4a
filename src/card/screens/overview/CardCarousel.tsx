import { useEffect, useRef } from 'react';
import { Platform, View } from 'react-native';
import Animated, {
  interpolate,
  type SharedValue,
  useAnimatedScrollHandler,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Card } from '@/card/terms';
import { CardFace } from '@/card/views/CardFace';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { AnimatedStep } from './AnimatedStep';

/** How large a card is beside the one in front. */
const CARD_ADJACENT_ITEM_SCALE = 0.9;
/** How far the next card shows beside it. */
const NEXT_CARD_OFFSET = 16;

/** How long it stands still before it rests, in milliseconds. */
const stillness = 150;

const isBrowser = Platform.OS === 'web';
/** Phones stop at each card by `snapToInterval`, which browsers don't know. */
const inBrowsers: { row?: object; slot?: object } = isBrowser
  ? { row: { scrollSnapType: 'x mandatory' }, slot: { scrollSnapAlign: 'center' } }
  : {};

interface SlotProps {
  card: Card;
  place: number;
  width: number;
  /** Of the carousel, counted in cards. */
  position: SharedValue<number>;
  onPress: () => void;
}

const Slot = ({ card, place, width, position, onPress }: SlotProps) => {
  const way = useRightToLeft() ? -1 : 1;
  const lost = ((1 - CARD_ADJACENT_ITEM_SCALE) * width) / 2;
  const size = useAnimatedStyle(() => {
    const from = place - position.get();
    return {
      transform: [
        // A smaller card moves up to the one in front, so that the room between them stays the same.
        { translateX: interpolate(from, [-1, 0, 1], [lost * way, 0, -lost * way], 'clamp') },
        { scale: interpolate(Math.abs(from), [0, 1], [1, CARD_ADJACENT_ITEM_SCALE], 'clamp') },
      ],
    };
  });
  return (
    <View style={inBrowsers.slot}>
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
  /** The one in front. */
  shown: number;
  onShow: (place: number) => void;
  onPress: (card: Card) => void;
}

const Carousel = ({ cards, shown, onShow, onPress }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { card_width: width, ...room } = usePayCardSize();
  const edge = room.carousel_padding_horizontal / 2;
  // At a desk more of it shows: a bar lies over the window's edge there, and the mouse needs some room beside that.
  const gap = Math.min(edge - NEXT_CARD_OFFSET, 30);
  const scroller = useRef<Animated.ScrollView>(null);
  const position = useSharedValue(shown);
  const step = width + gap;
  // Where lines run from right to left, browsers count what is scrolled below zero.
  const way = useRightToLeft() ? -1 : 1;
  /** Where the row stands, or is on its way to. */
  const goal = useRef(0);
  /** The page has sent it there, past other cards. */
  const isSent = useRef(false);
  const look = (x: number) => {
    const place = Math.round(Math.abs(x) / step);
    if (isSent.current && place !== shown) return;
    isSent.current = false;
    if (place === shown || place >= cards.length) return;
    goal.current = place * step * way;
    onShow(place);
  };
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  /**
   * Browsers don't tell that a row has come to rest. What is pressed below belongs to the card that users see in front, also
   * before that.
   */
  const lookNowAndOnceStill = (x: number) => {
    look(x);
    clearTimeout(rest.current);
    rest.current = setTimeout(() => {
      isSent.current = false;
      look(x);
    }, stillness);
  };
  const follow = useAnimatedScrollHandler(({ contentOffset: { x } }) => {
    position.set(Math.abs(x) / step);
    if (isBrowser) lookNowAndOnceStill(x);
  });
  useEffect(() => {
    const x = shown * step * way;
    if (x === goal.current) return;
    // What was measured before has another meaning now.
    clearTimeout(rest.current);
    goal.current = x;
    isSent.current = isBrowser;
    scroller.current?.scrollTo({ x, animated: true });
  }, [shown, step, way]);
  return (
    <View>
      <Animated.ScrollView
        ref={scroller}
        horizontal
        scrollEnabled={cards.length > 1}
        snapToInterval={step}
        decelerationRate="fast"
        showsHorizontalScrollIndicator={false}
        style={inBrowsers.row}
        scrollEventThrottle={16}
        onScroll={follow}
        onMomentumScrollEnd={({ nativeEvent }) => look(nativeEvent.contentOffset.x)}
        contentContainerStyle={{
          gap,
          paddingHorizontal: edge,
          paddingVertical: room.carousel_padding_vertical,
        }}
      >
        {cards.map((card, place) => (
          <Slot
            key={card.card_id}
            {...{ card, place, width, position }}
            onPress={() => (place === shown ? onPress(card) : onShow(place))}
          />
        ))}
      </Animated.ScrollView>
      {cards.length > 1 && (
        <View aria-hidden style={style.marks}>
          {cards.map(({ card_id }, place) => (
            <AnimatedStep key={card_id} active={place === shown} color={accent} />
          ))}
        </View>
      )}
    </View>
  );
};

/** The user's cards, one in front and the others beside it. */
export const CardCarousel = (props: Props) => (
  // Browsers follow a card that another one moves aside, and would take it in front again. So a new row begins anew.
  <Carousel key={props.cards.map(({ card_id }) => card_id).join()} {...props} />
);

const styles = createStyles(() => ({
  marks: { height: 12, flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'center', gap: 4 },
}));
