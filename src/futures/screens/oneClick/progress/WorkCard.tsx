import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { fillTimeOf } from '@/futures/oneClick/fillTime';
import { oneClickInWork } from '@/futures/oneClick/oneClickInWork';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { changeSlippage } from '@/futures/orders/changeSlippage';
import { CopyOrderId } from '@/futures/screens/oneClick/CopyOrderId';
import { OneClickTradeCard } from '@/futures/screens/oneClick/OneClickTradeCard';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { useAdvisedSlippage, useSlippageText } from '@/futures/screens/pieces/SlippageRow';
import { useOrderBookData } from '@/market/depth/useOrderBookData';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { DataReportTool } from '@/network/report/DataReportTool';
import { openSlippageSheet } from '@/order/views/openSlippageSheet';

/** The steps that trade at the market, by what reports call them. */
const steps = {
  open: { title: 'one_click_step_open', location: 'open' },
  add_position: { title: 'one_click_step_add', location: 'add_position' },
  reduce_position: { title: 'one_click_step_reduce', location: 'reduce' },
  close: { title: 'one_click_step_close', location: 'close' },
} as const satisfies Record<string, { title: PlainMessageId; location: string }>;
type Step = keyof typeof steps;

const isStep = (name?: string): name is Step => name !== undefined && name in steps;

/** What is being traded step by step, so as not to move the price; nothing for a position at rest. */
export const stepOf = ({ market_step }: OneClickPosition): Step | undefined =>
  isStep(market_step) ? market_step : undefined;

const Progress = ({ share, text }: { share: number; text: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.progress}>
      <View
        role="progressbar"
        aria-label={text}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={Math.round(share * 100)}
        style={style.track}
      >
        <View style={[style.done, { width: `${share * 100}%` }]} />
      </View>
      <Text style={style.text}>{text}</Text>
    </View>
  );
};

/** Milliseconds. A time that changes more often can't be read. */
const betweenLooks = 2000;

interface Props {
  order: OneClickPosition;
  step: Step;
  isActive: boolean;
}

/** A step at the market that is under way. Where it stands still at its limit, the user can let it go further. */
export const WorkCard = ({ order, step, isActive }: Props) => {
  const st = useStr();
  const num = useNum();
  const { pair, shown, isInverted } = useOneClickPair(order);
  const slippageText = useSlippageText();
  const isBusy = useBusy(oneClickInWork(order.hm_order_id));
  const { hm_order_id, slippage = '0', side } = order;
  const isBuying = (side === 'BUY') === (step === 'open' || step === 'add_position');
  const advised = useAdvisedSlippage(order, side);
  const [whole, filled] = [
    new SafeDecimal(order.market_step_quantity ?? Number.NaN).abs(),
    new SafeDecimal(order.market_step_filled ?? Number.NaN).abs(),
  ];
  // Nothing is drawn of what isn't known.
  const share = whole.greaterThan(0) ? SafeDecimal.min(1, filled.div(whole)).toNumber() || 0 : 0;
  const book = useOrderBookData({ ...pair, limit: 20, duration: betweenLooks, focused: isActive });
  const timeWithin = (limit: string) =>
    (book && fillTimeOf({ isBuying, slippage: limit, left: whole.minus(filled) }, book)) ?? '--';
  /** Coin-margined pairs trade dollars, and users think of the coin: before there is a position, by the book's price. */
  const sizeText = (quantity: SafeDecimal) => {
    if (!isInverted) return num(quantity);
    const price = Number(order.active_position_avg_price) || book?.asks[0]?.price;
    return price ? num(quantity.times(price), { precision: getFuturesCoinPrecision(order.quote) }) : '--';
  };
  const accelerate = () =>
    openSlippageSheet({
      slippage,
      advised,
      // By the book as it stands at the tap: a time that moves under a choice can't be compared.
      noteFor: (limit) => `${st('one_click_time_left')}: ${timeWithin(limit)}`,
      onSave: async (next, speed) => {
        const { end } = await changeSlippage({ hm_order_id, slippage: next, status: step });
        if (end !== 'accepted') return false;
        DataReportTool.reportEvent('multi_slippage_acceleration', [DATA_REPORT_CHANNEL.enumFirebase], {
          speed,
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
        <Progress
          share={share}
          text={st('one_click_step_done', {
            done: sizeText(filled),
            whole: sizeText(whole),
            coin: shown.baseDisplay,
          })}
        />
      }
      figures={[
        { title: st('one_click_slippage'), value: slippageText(slippage) },
        { title: st('one_click_time_left'), value: timeWithin(slippage) },
        // Support asks for it where a step stands still.
        { title: st('position_id'), value: <CopyOrderId id={hm_order_id} /> },
      ]}
      actions={[
        { text: st('one_click_faster'), onPress: accelerate, isBusy },
        {
          text: st('button_view_details'),
          onPress: () => navigate('SimpleFutureDetail', { orderId: hm_order_id }),
        },
      ]}
    />
  );
};

const styles = createStyles((t) => ({
  progress: { width: 140, gap: 6, alignItems: 'flex-end' },
  track: {
    width: '100%',
    height: 4,
    marginTop: 8,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: t.fill,
  },
  done: { height: '100%', backgroundColor: t.accent },
  text: {
    ...font.tag,
    color: t.secondary,
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
}));
