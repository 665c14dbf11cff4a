/*
 * Shows one profit at a time and replaces it with the next on a timer, animating both. A growing
 * counter selects the profit and is also the key of its view, so each step mounts a new view while
 * the old one leaves.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';
import Animated, { FadeInUp, FadeOutDown } from 'react-native-reanimated';
import { ebArbitrageAgoSecondDisplay } from '@/base/texts/agoTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { textByDynamicId } from '@/bot/card/figureTexts';
import type { TradeProfit } from '@/bot/published/lockFund/lockFunds';
import { ProfitAmount } from '@/bot/screens/detail/records/ProfitAmount';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useReducedMotion } from '@/platform/device/reducedMotion';

/** Milliseconds for which each profit is shown. */
const interval = 2000;
const entering = FadeInUp.duration(1000);
const exiting = FadeOutDown.duration(1000);

interface Props {
  data: readonly TradeProfit[];
  coin: string;
  /** The profits rotate while this is true. */
  isRunning: boolean;
}

/** Rotates through the latest profits. Random delays prevent that several carousels change simultaneously. */
export const ProfitCarousel = ({ data, coin, isRunning }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const dates = useDateFormatter();
  // Never reset: with three profits, position 4 shows index 1. For an empty list, the remainder is
  // NaN and the text for no profits appears.
  const [position, setPosition] = useState(0);
  // Kept as state because a new random value at each render would restart the timer below.
  const [delay] = useState(() => Math.random() * 1000);
  // The hook must stay first, as `||` would skip it after a true operand.
  const isPaused = useReducedMotion() || !isRunning || data.length < 2;
  const showNext = useEffectEvent(() => setPosition((last) => last + 1));
  useEffect(() => {
    if (isPaused) return undefined;
    // Only the first wait includes the delay, so carousels keep their offset. After a pause, the
    // full first wait applies again.
    let timer = setTimeout(function next() {
      showNext();
      timer = setTimeout(next, interval);
    }, interval + delay);
    // `timer` is reassigned at each step, so this cancels the pending timeout, not just the first.
    return () => clearTimeout(timer);
  }, [isPaused, delay]);
  const displayedProfit = data[position % data.length];
  return (
    <View pointerEvents="none" style={style.window}>
      {displayedProfit && (
        <Animated.View
          key={position}
          entering={position ? entering : undefined}
          exiting={exiting}
          style={style.line}
        >
          <Text style={style.time}>
            {ebArbitrageAgoSecondDisplay(displayedProfit.time, textByDynamicId, dates)}
          </Text>
          <ProfitAmount amount={displayedProfit.profit} coin={coin} precision={4} />
        </Animated.View>
      )}
      {!displayedProfit && <Text style={style.time}>{st('lock_fund_no_profit')}</Text>}
    </View>
  );
};

/**
 * Lines are positioned absolutely so that the old and new ones can overlap while the window clips
 * them.
 */
const styles = createStyles((t) => ({
  window: { height: 30, overflow: 'hidden', justifyContent: 'center' },
  line: {
    position: 'absolute',
    start: 0,
    end: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
  },
  time: { ...font.body, color: t.secondary },
}));
