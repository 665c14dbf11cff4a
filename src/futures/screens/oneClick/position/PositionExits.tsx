import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { partExitsOf, wholeExitsOf } from '@/futures/exits/displayedExits';
import { type Exit, isExitSet } from '@/futures/exits/exit';
import { exitPriceOf } from '@/futures/exits/exitValues';
import { isStopPastLiquidation } from '@/futures/exits/liquidationChecks';
import { oneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useFeeRate } from '@/futures/pair/feeRates';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { openLateStop } from './lateStop';

/**
 * Take-profit and stop-loss (exits) of a one-click position. Warns if the stop-loss is beyond the liquidation price and would never
 * trigger.
 */
export const PositionExits = ({ order }: { order: OneClickOrder }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { displayedPair, coin } = useOneClickPair(order);
  const levelText = useExitText(displayedPair, coin);
  /** Exits of the whole position have no quantity, unless another client has limited them to one. */
  const exitText = (exit?: Exit) =>
    exit?.quantity && isExitSet(exit)
      ? `${levelText(exit)} · ${num(exit.quantity)} ${displayedPair.baseDisplay}`
      : levelText(exit);
  const { taker } = useFeeRate(`${order.base}/${order.quote}`);
  // The take-profit and stop-loss of the whole position. Both are undefined if one of them is unknown.
  const [tp, sl] = wholeExitsOf(order) ?? [];
  // If neither exit is set or known, both lines would be the same, so only the first is shown.
  const hasSecondLine = tp !== undefined && sl !== undefined && (isExitSet(tp) || isExitSet(sl));
  // The user can add any number of exits for parts.
  const partExitCount = partExitsOf(order).length;
  const positionToExit = oneClickPositionToExit(order, displayedPair, taker);
  const isStopTooLate =
    sl !== undefined && isStopPastLiquidation(sl, positionToExit, exitPriceOf(sl, positionToExit));
  return (
    <View>
      <Text style={[style.exit, tp && isExitSet(tp) && style.profit]}>{exitText(tp)}</Text>
      {hasSecondLine && (
        <Text style={[style.exit, isExitSet(sl) && style.loss, isStopTooLate && style.lateStop]}>
          {exitText(sl)}
        </Text>
      )}
      {partExitCount > 0 && <Text style={style.exit}>{`${st('one_click_parts')}: ${partExitCount}`}</Text>}
      {isStopTooLate && (
        <DottedUnderlineText
          value={st('one_click_late_stop')}
          textStyle={style.warning}
          onPress={() => openLateStop(order)}
        />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  exit: {
    ...font.label,
    color: t.secondary,
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
  profit: { color: t.increase },
  loss: { color: t.decrease },
  lateStop: { color: t.colorWarning },
  warning: { ...font.tag, color: t.colorWarning, textAlign: 'right' },
}));
