import { useState } from 'react';
import { Text, View } from 'react-native';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { useServerTime } from '@/component/hooks/timing';
import { FractionBar } from '@/component/progress/FractionBar';
import { estimateFillTime } from '@/futures/oneClick/fillTime';
import { type MarketStep, marketStepProgress } from '@/futures/oneClick/marketStep';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { changeSlippage } from '@/futures/orders/changeSlippage';
import { useRecommendedSlippage, useSlippageText } from '@/futures/screens/components/SlippageRow';
import { CopyOrderId } from '@/futures/screens/oneClick/CopyOrderId';
import { OneClickTradeCard } from '@/futures/screens/oneClick/OneClickTradeCard';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { useOrderBookData } from '@/market/depth/useOrderBookData';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { openSlippageSheet } from '@/order/views/openSlippageSheet';

/**
 * Market orders of a one-click position. They are filled little by little to limit their price impact. `location` is the name used
 * in analytics.
 */
const steps = {
  open: { title: 'one_click_step_open', location: 'open' },
  add_position: { title: 'one_click_step_add', location: 'add_position' },
  reduce_position: { title: 'one_click_step_reduce', location: 'reduce' },
  close: { title: 'one_click_step_close', location: 'close' },
} as const satisfies Record<MarketStep, { title: PlainMessageId; location: string }>;

const Progress = ({ share, text }: { share: number; text: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.progress}>
      <FractionBar share={share} label={text} style={style.bar} />
      <Text style={style.text}>{text}</Text>
    </View>
  );
};

/** Milliseconds between updates of the remaining time, to keep it readable. */
const bookInterval = 2000;
/** Milliseconds without a fill after which the price has probably left the slippage limit. */
const maxFillInterval = 5000;

/** Whether an order is still being filled. `filled`: quantity so far. */
const useIsFilling = (filled: string, isActive: boolean): boolean => {
  const now = useServerTime(isActive ? bookInterval : 0);
  const [lastFill, setLastFill] = useState({ filled, time: now });
  if (lastFill.filled !== filled) setLastFill({ filled, time: now });
  return now - lastFill.time < maxFillInterval;
};

interface Props {
  order: OneClickOrder;
  step: MarketStep;
  /** Prices are updated only while true. */
  isActive: boolean;
  /** Omits the link to the position's page. */
  isOnOwnPage?: boolean;
}

/** Progress of a position's market order. If its slippage limit stops it, the user can raise the limit. */
export const MarketStepCard = ({ order, step, isActive, isOnOwnPage = false }: Props) => {
  const st = useStr();
  const num = useNum();
  const { pair, displayedPair, isInverted } = useOneClickPair(order);
  const slippageText = useSlippageText();
  const isBusy = useBusy(oneClickLockKey(order.hm_order_id));
  // A slippage of "0" means that there is no limit.
  const { hm_order_id, slippage = '0', side } = order;
  const isIncreasing = step === 'open' || step === 'add_position';
  // Reducing and closing trade in the opposite direction of the position.
  const isBuying = isIncreasing ? side === 'BUY' : side !== 'BUY';
  // The server recommends a slippage for long positions and one for short positions, not for purchases and sales. So this is
  // `side`, also when the position is reduced or closed.
  const recommended = useRecommendedSlippage(order, side);
  const book = useOrderBookData({ ...pair, limit: 20, duration: bookInterval, focused: isActive });
  const oppositeOrders = isBuying ? book?.asks : book?.bids;
  /** Average price of the position, or the best price of the order book if nothing has been traded. */
  const price = Number(order.active_position_avg_price) || oppositeOrders?.[0]?.price;
  const { whole, filled, left } = marketStepProgress(order, step, price);
  const isFilling = useIsFilling(filled.toFixed(), isActive);
  /** Estimated time until the order is filled within this slippage limit. */
  const timeWithin = (limit: string) => {
    // An order that is no longer being filled can wait for any time until the price returns to its limit.
    if (!book || !isFilling) return '--';
    return estimateFillTime({ isBuying, slippage: limit, left }, book) || '--';
  };
  /** Coin-margined pairs trade dollars, whose price is in the coin. Their sizes are displayed in the coin. */
  const sizeText = (quantity: SafeDecimal) => {
    if (!isInverted) return num(quantity, { precision: pair.amount });
    return price ? num(quantity.times(price), { precision: getFuturesCoinPrecision(order.quote) }) : '--';
  };
  const openSlippageSettings = () =>
    openSlippageSheet({
      slippage,
      recommended,
      // Shown below the limit that the user enters. Uses the order book as of the tap, so that the times of the options stay
      // comparable.
      noteFor: (limit) => `${st('one_click_time_left')}: ${timeWithin(limit)}`,
      // `newSlippage` is "0" if the user has turned the limit off, `enteredLimit` the value of the field in any case.
      onSave: async (newSlippage, enteredLimit) => {
        const { status } = await changeSlippage({ hm_order_id, slippage: newSlippage, status: step });
        if (status !== 'accepted') return false;
        DataReportTool.reportEvent('multi_slippage_acceleration', [DATA_REPORT_CHANNEL.enumFirebase], {
          speed: enteredLimit,
          position_id: hm_order_id,
          location: steps[step].location,
        });
        return true;
      },
    });
  return (
    <OneClickTradeCard
      order={order}
      note={st(steps[step].title)}
      aside={
        // Hidden while the size is unknown.
        whole.greaterThan(0) && (
          <Progress
            share={SafeDecimal.min(1, filled.div(whole)).toNumber()}
            text={st('one_click_step_done', {
              done: sizeText(filled),
              whole: sizeText(whole),
              coin: displayedPair.baseDisplay,
            })}
          />
        )
      }
      figures={[
        { title: st('one_click_slippage'), value: slippageText(slippage) },
        { title: st('one_click_time_left'), value: timeWithin(slippage) },
        // Support asks for the id if a step is stuck.
        { title: st('position_id'), value: <CopyOrderId id={hm_order_id} /> },
      ]}
      actions={[
        { text: st('one_click_faster'), onPress: openSlippageSettings, isBusy },
        ...(isOnOwnPage
          ? []
          : [
              {
                text: st('button_view_details'),
                onPress: () => navigate('SimpleFutureDetail', { orderId: hm_order_id }),
              },
            ]),
      ]}
    />
  );
};

const styles = createStyles((t) => ({
  progress: { width: 140, gap: 6, alignItems: 'flex-end' },
  bar: { width: '100%', marginTop: 8 },
  text: {
    ...font.tag,
    color: t.secondary,
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
}));
