/*
 * Shows the result of a one-click position that has ended or is being settled. `EndedPosition`
 * derives a state, a tip, the figures and the total profit from the order alone, and hands them to
 * `OneClickTradeCard`. Two conditions shape the card: while the server settles, the profit is held
 * back and the id is shown, and an opening that was cancelled gets a shorter list of figures and
 * no profit.
 */
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import type { GridValue } from '@/component/row/FigureGrid';
import { leverageText } from '@/futures/account/leverageText';
import { parseQtyToDisplay } from '@/futures/oneClick/coinMarginedDisplay';
import {
  getClosePositionAVGPrice,
  getHistoryPositionAVGPrice as averageEntryPriceOf,
  totalInvestedIn,
} from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { getTotalProfit, returnRateOf } from '@/futures/oneClick/profits';
import { ProfitColumn } from '@/futures/screens/components/ProfitColumn';
import type { CardAction } from '@/futures/screens/components/TradeCard';
import { CopyOrderId } from '@/futures/screens/oneClick/CopyOrderId';
import { OneClickTradeCard } from '@/futures/screens/oneClick/OneClickTradeCard';
import { rateBaseOf } from '@/futures/screens/oneClick/rateBaseOf';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { marginFormat } from '@/market/pair/marginFormat';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** The opening was cancelled before any trade. */
const isOpeningCancelled = ({ mode, reason_by }: OneClickOrder) => {
  // The reason has to fit the mode: `CANCEL_LIMIT` on a trigger order doesn't count as a cancelled
  // opening here.
  if (mode === 'Trigger') return reason_by === 'CANCEL_TRIGGER';
  return mode === 'Limit' && reason_by === 'CANCEL_LIMIT';
};

/** Reasons for closing other than the user's own request. */
const endTexts = new Map<string | undefined, PlainMessageId>([
  ['TAKEOVER', 'label_liq'],
  ['profit_stop', 'order_msg_profit_stop'],
  ['loss_stop', 'order_msg_loss_stop'],
  ['TRAIL', 'title_track_order'],
  ['ADMIN', 'future_smart_trade_close_position_admin'],
  ['symbol_offline', 'order_status_symbol_offline'],
]);

/**
 * False for a missing reason and for reasons without a text in the map, which `stateOf` shows as
 * simply closed.
 */
export const wasClosedAutomatically = ({ reason_by }: OneClickOrder) => endTexts.has(reason_by);

/**
 * The order matters. Settling comes first because the outcome isn't final yet, even if the opening
 * was cancelled. The map comes last, with "closed" for every other reason.
 */
const stateOf = (order: OneClickOrder): PlainMessageId => {
  if (order.is_settling) return 'one_click_settling';
  if (isOpeningCancelled(order)) return 'one_click_called_off';
  return endTexts.get(order.reason_by) ?? 'one_click_closed';
};

/** Tip while the server settles the position: the order is being cancelled, or the final values follow soon. */
const tipOf = ({ reason_by }: OneClickOrder) =>
  reason_by === 'CANCEL_TRIGGER' || reason_by === 'CANCEL_LIMIT'
    ? 'simple_futures_order_cancel_tips'
    : 'simple_futures_order_settling_tips';

/**
 * Builds the rows of the card. It is a hook, so the hooks it uses stay above the early return for
 * cancelled openings.
 */
const useFigures = (order: OneClickOrder): GridValue[] => {
  const st = useStr();
  const num = useNum();
  const { pair, displayedPair, coin } = useOneClickPair(order);
  const { symbolMode, strategy_quit_time, priceForUI } = order;
  const { year_second: timeText } = useDateFormatter();
  const precision = getFuturesCoinPrecision(pair.quote);
  // Coin-margined pairs are displayed inverted: the user sees 1 ÷ the traded price. `price` formats displayed prices, and
  // `averagePriceText` converts traded ones first.
  const price = (value?: string) => (Number(value) ? num(value, priceFormat(displayedPair)) : '--');
  // For a coin-margined pair, a traded price of 0.00002 is shown as 50,000. Passing it to `price`
  // directly would show the uninverted number.
  const averagePriceText = (tradedPrice?: string) =>
    price(parsePriceForMode(tradedPrice, displayedPair, symbolMode));
  // Tests `quote_invest` first, so that an order without an investment shows "--" instead of a
  // calculated total.
  const investmentRow = {
    title: st('one_click_invest'),
    value: order.quote_invest ? `${num(totalInvestedIn(order), marginFormat(pair.quote))} ${coin}` : '--',
  };
  const closingTimeRow = {
    title: st('history_closed'),
    value: strategy_quit_time ? timeText(strategy_quit_time) : '--',
  };
  // Support asks for the id if the final values don't arrive.
  const id = order.is_settling
    ? [{ title: st('position_id'), value: <CopyOrderId id={order.hm_order_id} /> }]
    : [];
  // Nothing was traded, so quantity, leverage and average prices would have no meaning. The row
  // shows the price that the order waited for. `priceForUI` is already a displayed price and must
  // not be inverted again.
  if (isOpeningCancelled(order)) {
    const title = st(order.mode === 'Trigger' ? 'word_trigger_price' : 'word_price');
    return [{ title, value: price(priceForUI) }, investmentRow, closingTimeRow, ...id];
  }
  // Also needed for the quantity, since the conversion for display takes the average price as
  // well.
  const entry = averageEntryPriceOf(order);
  // A short position with `qty_short` of "-0.5" is passed on as "0.5", so the card shows no minus
  // sign.
  const quantity = parseQtyToDisplay({
    // The opened quantity, not the closed one: a liquidation has no closing trades. `qty_short` is negative.
    qty: order.side === 'BUY' ? order.qty_long : order.qty_short?.replace('-', ''),
    avgPrice: entry,
    mode: symbolMode,
    precision,
  });
  // A quantity that is zero or can't be calculated appears as "--", as the prices do.
  return [
    {
      title: st('position_quantity_title'),
      value: Number(quantity) ? `${num(quantity)} ${displayedPair.baseDisplay}` : '--',
    },
    investmentRow,
    { title: st('futures_leverage'), value: leverageText(order.leverage) },
    { title: st('position_avg_price'), value: averagePriceText(entry) },
    { title: st('history_close_price'), value: averagePriceText(getClosePositionAVGPrice(order)) },
    closingTimeRow,
    ...id,
  ];
};

/** Total profit including fees. */
const TotalProfit = ({ order }: { order: OneClickOrder }) => {
  // While settling, the undefined profit also goes into the rate, so amount and rate are based on
  // the same value and no provisional result is mixed in.
  const st = useStr();
  const { pair } = useOneClickPair(order);
  // Not final while settling. The price doesn't matter once the position is closed.
  const profit = order.is_settling ? undefined : getTotalProfit(order, 0);
  return (
    <ProfitColumn
      caption={st('futures_poster_pnl')}
      pair={pair}
      profit={profit}
      rate={returnRateOf(order, profit)}
      rateBase={rateBaseOf(order)}
    />
  );
};

/** The result of an ended one-click position. */
export const EndedPosition = ({
  order,
  actions,
}: {
  order: OneClickOrder;
  actions?: readonly CardAction[];
}) => {
  // `useFigures` is called within the properties below and uses hooks, so it has to run at every
  // render and can't be made conditional like `aside` or `tip`.
  const st = useStr();
  return (
    <OneClickTradeCard
      order={order}
      note={st(stateOf(order))}
      aside={!isOpeningCancelled(order) && <TotalProfit order={order} />}
      figures={useFigures(order)}
      tip={order.is_settling ? st(tipOf(order)) : undefined}
      actions={actions}
    />
  );
};
