/*
 * Turns the records of a position into cards, one kind per exported tab. Each tab calls the hook
 * for its kind with `hm_order_id` and hands the resulting list to `RecordRows`, which handles
 * reloading and row keys and calls the child function for a record. Funding fees and margin moves
 * carry their own coin and are shown nearly as they come. Trades and exits need the `order` as
 * well, because their prices and quantities are converted from the traded to the displayed pair.
 */
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FigureGrid } from '@/component/row/FigureGrid';
import { ParamsList } from '@/component/row/ParamsList';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { toDisplayedExit } from '@/futures/exits/displayedExits';
import { isExitSet } from '@/futures/exits/exit';
import { parsePartExit } from '@/futures/exits/serializeExits';
import { parseQtyToDisplay } from '@/futures/oneClick/coinMarginedDisplay';
import { getHistoryPositionAVGPrice as averageEntryPriceOf } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import {
  type MoneyRecord,
  type PositionStep,
  useFundingFees,
  useMarginMoves,
  usePositionSteps,
} from '@/futures/oneClick/oneClickRecords';
import { useTpslRecords } from '@/futures/oneClick/orderLists';
import { SignedMoney } from '@/futures/screens/components/SignedMoney';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { fundingName } from '@/futures/screens/records/FundingFeeRecordList';
import type { PositionRecordType } from '@/futures/terms/oneClick';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { marginFormat } from '@/market/pair/marginFormat';
import { priceFormat } from '@/market/pair/priceFormat';
import { type Data, toBoolean, toTimestamp } from '@/network/answer/fields';
import { fixedWidthFormat } from '@/network/number/moneyFormat';
import { RecordRows } from './RecordRows';

// Tabs on the details page of a one-click position, a futures position that the server manages as one order from its opening to its
// end. Each tab lists records of one kind.

export interface TabProps {
  order: OneClickOrder;
}

/**
 * The `Record` type demands a title for every member of `PositionRecordType`, so a new type
 * doesn't compile until it is named here. The type 'unknown' has no entry and is handled in
 * `stepNameOf`.
 */
const stepNames: Record<PositionRecordType, PlainMessageId> = {
  OPEN_POSITION: 'trade_future_operate_open',
  ADD_POSITION: 'fsa_order_operation_add_position',
  REDUCE_POSITION: 'tag_reduce_v2',
  CLOSE_POSITION_MANUAL: 'trade_future_operate_stop',
  CLOSE_POSITION_TP: 'label_tp',
  CLOSE_POSITION_SL: 'label_sl',
  CLOSE_POSITION_SYSTEM: 'future_closed_by_admin',
  CLOSE_POSITION_TAKEOVER: 'label_liq',
  CLOSE_POSITION_DELISTING: 'order_status_symbol_offline',
};

const stepNameOf = ({ type, status }: PositionStep): PlainMessageId | undefined => {
  // The two outcomes of an addition must be tested before the lookup, which knows only the type
  // and would give a failed addition the title of a successful one.
  if (type === 'ADD_POSITION' && status === 'FAILED') return 'futures_lite_add_position_failed';
  if (type === 'ADD_POSITION' && status === 'PART_SUCCESS') return 'futures_lite_add_position_part_success';
  // `Step` turns `undefined` into an empty title, so a record of an unknown type still appears
  // with its time and figures.
  return type === 'unknown' ? undefined : stepNames[type];
};

/**
 * Traded price at which a quantity is converted for display: coin-margined positions are traded in dollars, but displayed in the
 * coin.
 */
const conversionPriceOf = (order: OneClickOrder, { type, price }: PositionStep) => {
  const isOpening = type === 'OPEN_POSITION' || type === 'ADD_POSITION';
  // Suppose a coin-margined position was opened once, with 1000 dollars at 50000, which is 0.02
  // coins. If it is closed at 60000, the record is converted at the average entry price of 50000
  // and shows 0.02 again. At the closing price it would show about 0.0167, as if a part were left.
  if (isOpening) return price;
  // The form for closing a part converts at the opening price, too. So the record shows the quantity that the user has entered.
  return averageEntryPriceOf(order);
};

const Step = ({ order, step }: TabProps & { step: PositionStep }) => {
  const st = useStr();
  const num = useNum();
  // `pair` is the traded pair. Users see `displayedPair`, which is inverted for coin-margined positions.
  const { pair, displayedPair, coin } = useOneClickPair(order);
  // For display only. The conversion of the quantity below needs the traded price, which
  // `conversionPriceOf` takes from `step`, so the two mustn't be swapped.
  const price = parsePriceForMode(step.price, displayedPair, order.symbolMode);
  // The precision is that of the traded pair's quote, which is the coin itself for a coin-margined
  // pair such as USDT.PERP/BTC.
  const quantity = parseQtyToDisplay({
    qty: step.quantity,
    avgPrice: conversionPriceOf(order, step),
    mode: order.symbolMode,
    precision: getFuturesCoinPrecision(pair.quote),
  });
  const name = stepNameOf(step);
  // A missing profit leaves the value out, while a profit of 0 is still shown. The grid needs a
  // quantity above 0, which a value that isn't a number fails as well. Inside it, a price of 0 and
  // a missing fee become '--'. The fee is rounded up, so that a small one isn't displayed as less
  // than was charged.
  return (
    <RecordCard
      title={name ? st(name) : ''}
      time={step.time}
      value={step.profit === undefined ? undefined : <SignedMoney amount={step.profit} coin={pair.quote} />}
    >
      {/* Liquidations and failed additions have no trades. */}
      {Number(quantity) > 0 && (
        <FigureGrid
          figures={[
            {
              title: st('position_quantity_title'),
              value: `${num(quantity)} ${displayedPair.baseDisplay}`,
            },
            {
              title: st('word_price'),
              value: Number(price) ? num(price, priceFormat(displayedPair)) : '--',
            },
            {
              title: st('one_click_detail_fee'),
              value: step.fee
                ? `${num(step.fee, { ...fixedWidthFormat(step.fee, getFuturesCoinPrecision(pair.quote)), rounding: 'up' })} ${coin}`
                : '--',
            },
          ]}
        />
      )}
    </RecordCard>
  );
};

/** Orders that opened, changed and closed the position. */
export const StepRecords = ({ order }: TabProps) => {
  const st = useStr();
  // The hook in the `list` prop runs on each render of this component, as the rules of hooks
  // require, so it mustn't move into a condition or into the child function. Time and type can be
  // equal for several trades. `RecordRows` then numbers them, for example '5/ADD_POSITION/1' above
  // '5/ADD_POSITION/0'.
  return (
    <RecordRows
      order={order}
      list={usePositionSteps(order.hm_order_id)}
      about={st('one_click_detail_trades_about')}
      emptyState={st('future_no_data')}
      keyOf={({ time, type }) => `${time}/${type}`}
    >
      {(step) => <Step order={order} step={step} />}
    </RecordRows>
  );
};

/**
 * Two records with the same time get the same key here, which is allowed because `RecordRows`
 * makes the keys unique.
 */
const timeKeyOf = ({ time }: MoneyRecord) => String(time);

/** Funding fees received and paid. */
export const FundingRecords = ({ order }: TabProps) => {
  const st = useStr();
  // The amount chooses the title through `fundingName`, and the coin is taken from the record
  // instead of the order.
  return (
    <RecordRows
      order={order}
      list={useFundingFees(order.hm_order_id)}
      about={st('one_click_detail_funding_about')}
      emptyState={st('future_no_data')}
      keyOf={timeKeyOf}
    >
      {({ time, amount, coin }) => (
        <RecordCard
          title={st(fundingName(amount))}
          time={time}
          value={<SignedMoney amount={amount} coin={coin} />}
        />
      )}
    </RecordRows>
  );
};

/** Margin that the user has added or removed. */
export const MarginRecords = ({ order }: TabProps) => {
  const st = useStr();
  const num = useNum();
  // The sign of the amount tells the direction: '-5' is titled as taken out, '20' as added and
  // displayed with a plus. No `about` is passed, so this list has no text above its rows.
  return (
    <RecordRows
      order={order}
      list={useMarginMoves(order.hm_order_id)}
      emptyState={st('margin_transfer_no_data')}
      keyOf={timeKeyOf}
    >
      {({ time, amount, coin }) => (
        <RecordCard
          title={st(Number(amount) < 0 ? 'one_click_detail_margin_out' : 'one_click_detail_margin_in')}
          time={time}
          // A transfer is neither profit nor loss, so it has no colour.
          value={
            <CurrencyText
              text={num(amount, { ...marginFormat(coin), sign: 'always' })}
              currency={SymbolDataProvider.getCoinDisplay(coin)}
            />
          }
        />
      )}
    </RecordRows>
  );
};

/**
 * `Partial` makes the lookup possibly `undefined`, which forces `Exit` to handle a state that
 * isn't listed. It shows '--' then.
 */
const exitStates: Partial<Record<string, PlainMessageId>> = {
  cancelled: 'order_state_canceled',
  pending: 'sf_trigger_status',
  triggered: 'sl_pro_order_trigger',
};
const exitNames = {
  profit: { part: 'simple_futures_tpsl_partial_tp', whole: 'simple_futures_tpsl_all_tp' },
  loss: { part: 'simple_futures_tpsl_partial_sl', whole: 'simple_futures_tpsl_all_sl' },
} as const;

const Exit = ({ order, record }: TabProps & { record: Data }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { displayedPair, coin } = useOneClickPair(order);
  const exitText = useExitText(displayedPair, coin);
  // Anything but 'loss' counts as a take-profit, including a missing `conf_type`.
  const kind = record.conf_type === 'loss' ? 'loss' : 'profit';
  // Records of exits for the whole position have the same fields as those for a part.
  const exit = toDisplayedExit(order, parsePartExit(record));
  // Chooses between the two titles of a kind and decides about the quantity, which is listed only
  // for an exit of a part.
  const isPart = toBoolean(record.is_partial);
  // The status is raw server data. `String` turns a missing one into 'undefined', which has no
  // entry, so the lookup can't throw.
  const state = exitStates[String(record.status)];
  return (
    <RecordCard
      title={st(exitNames[kind][isPart ? 'part' : 'whole'])}
      time={toTimestamp(record.create_time)}
      value={<Text style={style.state}>{state ? st(state) : '--'}</Text>}
    >
      <ParamsList
        omitEmpty
        data={[
          {
            title: st('exits_trigger'),
            value: exitText(isExitSet(exit) ? exit : undefined),
          },
          {
            title: st('position_quantity_title'),
            value: isPart && exit.quantity ? `${num(exit.quantity)} ${displayedPair.baseDisplay}` : undefined,
          },
        ]}
      />
    </RecordCard>
  );
};

/** History of the take-profits and stop-losses. */
export const ExitRecords = ({ order }: TabProps) => {
  const st = useStr();
  // A take-profit and a stop-loss set at the same time differ in `conf_type`, so their keys differ
  // too, as in 'TPSL_5/profit' and 'TPSL_5/loss'.
  return (
    <RecordRows
      order={order}
      list={useTpslRecords(order.hm_order_id)}
      about={st('simple_futures_tpsl_records_sub_title')}
      emptyState={st('simple_futures_tpsl_records_empty_tips')}
      keyOf={({ create_time, conf_type }) => `TPSL_${String(create_time)}/${String(conf_type)}`}
    >
      {(record) => <Exit order={order} record={record} />}
    </RecordRows>
  );
};

const styles = createStyles((t) => ({
  state: { ...font.label, color: t.secondary },
}));
