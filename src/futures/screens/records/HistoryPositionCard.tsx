/*
 * Shows one closed position as a card with its profit, quantity, prices, costs and times, and
 * offers to share it or to open its orders and records. The caller supplies the cashflows, whose
 * state steers the card: undefined leaves profit and costs as dashes, null shows a profit without
 * costs subtracted, and a list yields both figures. The profit is computed once and goes to the
 * card as well as to the shared poster, so the two can't differ in the amount they start from.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Cashflow } from '@/futures/records/cashflows';
import { type EndedPosition } from '@/futures/records/endedPositions';
import { costOf, totalProfitAfterCosts } from '@/futures/records/realizedResult';
import { openRecordSheet } from '@/futures/screens/components/openRecordSheet';
import { TradeCard } from '@/futures/screens/components/TradeCard';
import { usePositionSideTag } from '@/futures/screens/components/usePositionSideTag';
import { endedPoster } from '@/futures/share/endedPoster';
import { modeText } from '@/futures/share/modeText';
import { useMayHaveUsedTrialFunds } from '@/futures/trialFund/usedTrialFunds';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { gainFormat } from '@/network/number/moneyFormat';
import type { Numeric } from '@/network/number/SafeDecimal';
import { openPoster } from '@/share/openPoster';

interface Props {
  data: EndedPosition;
  /** Undefined while loading, null if the server omits them. */
  cashflows?: readonly Cashflow[] | null;
}

/** A closed position with its profit and costs. */
export const HistoryPositionCard = ({ data, cashflows }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute: timeText } = useDateFormatter();
  const symbol = useSymbolWithDefault(data.symbol);
  const { quote, baseDisplay, quoteDisplay } = symbol;
  // `&&` passes undefined and null through unchanged, so `costs` still tells loading from omitted.
  // getProfitTitle relies on that difference; defaulting to an empty list here would lose it.
  const costs = cashflows && costOf(cashflows, quote);
  /** Profit after fees and funding, or before them if the server omits the cashflows. Undefined while loading. */
  const profit =
    cashflows === undefined
      ? undefined
      : totalProfitAfterCosts(cashflows ?? [], { coin: quote, realized: data.realized_pnl });
  // The exchange lends trial funds to new users. They may have paid a part of the losses and costs, which the records leave out.
  const mayHaveUsedTrialFunds = useMayHaveUsedTrialFunds(data);
  const note = () => {
    // The exchange liquidated the position, or what was left of it.
    if (data.isTakeover) return st('position_flag_takeover');
    // A quantity of "0" or a missing one is falsy after Number(), while a negative one such as
    // "-2" still counts as a partial liquidation. The takeover check must come first, or a
    // position with both marks would be called partly liquidated.
    return Number(data.qty_liquidated) ? st('order_state_partial_liquidation') : modeText(data);
  };
  // While the cashflows load, `costs` is undefined rather than null, so one of the two later
  // captions already stands above the "--".
  const getProfitTitle = () => {
    // The server omits the costs, so they aren't subtracted.
    if (costs === null) return 'history_before_fees';
    return mayHaveUsedTrialFunds ? 'history_before_trial' : 'history_after_fees';
  };
  const profitTitle = getProfitTitle();
  // Missing and empty prices become "--". The test is on the string, so "0" doesn't count as
  // missing and is formatted like other prices.
  const price = (value?: string) => (value ? num(value, { ...priceFormat(symbol), sign: 'never' }) : '--');
  // The amount is passed twice, as the value and as an input of its own format, so profit and
  // costs may be formatted differently though they share the coin's precision.
  const formatAmount = (amount: Numeric) =>
    `${num(amount, gainFormat(amount, getFuturesCoinPrecision(quote)))} ${quoteDisplay}`;
  // Without a known side there is no share handler. The colour of the profit follows its sign:
  // whatever isn't negative gets the colour of a gain.
  return (
    <TradeCard
      symbol={data.symbol}
      tag={usePositionSideTag(data.position_side)}
      note={note()}
      onShare={
        data.position_side === 'unknown'
          ? undefined
          : () =>
              openPoster(
                endedPoster(
                  data,
                  symbol,
                  profit,
                  // Trial money doesn't matter to other users.
                  profitTitle === 'history_before_trial' ? undefined : profitTitle,
                ),
              )
      }
      aside={
        <View style={style.aside}>
          <Text style={style.caption}>{st(profitTitle)}</Text>
          <Text style={[style.gain, profit && (profit.isNegative() ? style.down : style.up)]}>
            {profit ? formatAmount(profit) : '--'}
          </Text>
        </View>
      }
      figures={[
        {
          title: st('position_quantity_title'),
          value: data.qty ? `${num(data.qty, { sign: 'never' })} ${baseDisplay}` : '--',
        },
        { title: st('position_avg_price'), value: price(data.avg_price) },
        { title: st('history_close_price'), value: price(data.close_avg_price) },
        { title: st('history_costs'), value: costs ? formatAmount(costs) : '--' },
        { title: st('history_opened'), value: timeText(data.created_time) },
        { title: st('history_closed'), value: timeText(data.updated_time) },
      ]}
      actions={[
        {
          text: st('panel_orders'),
          // Hands over the position itself, so that the orders page needn't search the history for
          // it before showing a liquidation.
          onPress: () => navigate('HistoryPositionOrders', { position_id: data.position_id, order: data }),
        },
        {
          text: st('position_record_title'),
          onPress: () =>
            openRecordSheet({ position_id: data.position_id, isHistory: true, mode: data.isolated_mode }),
        },
      ]}
    />
  );
};

/**
 * `gain` has a neutral colour, which stays while there is no profit to show. `up` and `down`
 * replace it because they come later in the style array.
 */
const styles = createStyles((t) => ({
  aside: { flexShrink: 0, alignItems: 'flex-end' },
  caption: { ...font.tag, color: t.secondary },
  gain: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
  up: { color: t.increase },
  down: { color: t.decrease },
}));
