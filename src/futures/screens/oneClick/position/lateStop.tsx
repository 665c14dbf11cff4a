/*
 * Shows the stop-loss price next to the liquidation price for a position whose stop lies beyond
 * liquidation, and leads to the form that changes it. `PositionExits` opens the sheet from its
 * warning. `LateStop` repeats the check on the order it is given, so title and explanation follow
 * the current state and not the one at opening.
 */
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { wholeExitsOf } from '@/futures/exits/displayedExits';
import { exitPriceOf } from '@/futures/exits/exitValues';
import { isStopPastLiquidation } from '@/futures/exits/liquidationChecks';
import { oneClickPositionToExit } from '@/futures/exits/oneClickPositionToExit';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useFeeRate } from '@/futures/pair/feeRates';
import { openExitsOfPosition } from '@/futures/screens/exits/openOneClickExits';
import { type OneClickFormProps, openOneClickSheet } from '@/futures/screens/oneClick/oneClickSheet';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { priceFormat } from '@/market/pair/priceFormat';

const LateStop = ({ order, onDone }: OneClickFormProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { pair, displayedPair } = useOneClickPair(order);
  const { taker } = useFeeRate(pair.symbol);
  // The stop-loss of the whole position, without those of parts.
  const [, stop] = wholeExitsOf(order) ?? [];
  // The inputs match those in `PositionExits`, including the taker rate. Keep both in step, or the
  // card could warn about a stop that this sheet considers fine.
  const positionToExit = oneClickPositionToExit(order, displayedPair, taker);
  // Stays undefined if the exits of the whole position are unknown. The sheet then isn't late,
  // takes the plain stop-loss title and shows "--" as the price.
  const stopPrice = stop && exitPriceOf(stop, positionToExit);
  // The user can have corrected it on another device since the sheet opened.
  const isLate = stop !== undefined && isStopPastLiquidation(stop, positionToExit, stopPrice);
  // The default covers an undefined price: an empty string becomes 0, which reads "--" just like a
  // price of "0".
  const priceText = (price = '') => (Number(price) ? num(price, priceFormat(displayedPair)) : '--');
  return (
    <SheetFrame
      title={st(isLate ? 'one_click_late_stop_title' : 'futures_stop_loss')}
      onClose={onDone}
      actions={[
        {
          text: st('one_click_late_stop_change'),
          onPress: () => {
            // Closes this sheet before the exits form opens, so the two don't overlap.
            onDone();
            openExitsOfPosition(order);
          },
        },
      ]}
    >
      {isLate && <Text style={style.text}>{st('futures_sl_liquid_price_warning_content')}</Text>}
      <ParamsList
        data={[
          {
            title: st('one_click_late_stop_price'),
            value: priceText(stopPrice),
          },
          { title: st('future_grid_liquidation_price'), value: priceText(order.maint_price_for_ui) },
        ]}
      />
    </SheetFrame>
  );
};

/** Explains that the position may be liquidated before its stop-loss fires. */
export const openLateStop = (order: OneClickOrder) => openOneClickSheet(order, LateStop);

const styles = createStyles((t) => ({
  text: { marginBottom: 8, ...font.body, color: t.secondary },
}));
