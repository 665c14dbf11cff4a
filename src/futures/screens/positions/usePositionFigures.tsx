/*
 * Builds the titled values for the card of an open futures position. The hook formats the fixed
 * amounts itself and hands the coin's decimals to the components that need them. Values that take
 * `isActive` are separate components from `livePrices`, while margin, closed profit and the link
 * to the records are components here because they bring their own styles and tap actions.
 */
import Pencil from 'lucide-react-native/icons/pencil';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import type { GridValue } from '@/component/row/FigureGrid';
import { type FuturesPosition, isVirtualSymbol, isWebSocketPosition } from '@/futures/account/customAsset';
import { openRecordSheet } from '@/futures/screens/components/openRecordSheet';
import { explainLiquidation } from '@/futures/screens/liquidation/explainLiquidation';
import { useMarginRateTip } from '@/futures/screens/liquidation/useMarginRateTip';
import { openMarginSheet } from '@/futures/screens/margin/openMarginSheet';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { priceFormat } from '@/market/pair/priceFormat';
import { fixedWidthFormat, rateFormat } from '@/network/number/moneyFormat';
import { Liquidation, MarkPrice, PositionValue } from './livePrices';

/** The margin of a position. For isolated positions, a tap changes it. */
const Margin = ({ position, text }: { position: FuturesPosition; text: string }) => {
  // All hooks run before the early return below, as React needs the same hooks in each render,
  // even if the position changes between the two results.
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  if (position.isolated_mode === 'CROSS' || !position.initialMargin)
    return <Text style={style.margin}>{text}</Text>;
  // The label repeats the amount because a screen reader reads it instead of the text inside the
  // button.
  return (
    <TouchableOpacity
      role="button"
      aria-label={st('margin_change', { amount: text })}
      hitSlop={12}
      onPress={() => openMarginSheet(position)}
      style={style.change}
    >
      <Text style={style.margin}>{text}</Text>
      <Pencil size={12} color={secondary} />
    </TouchableOpacity>
  );
};

/** Realized profit of closed parts, and whether one of them was liquidated. */
const ClosedProfit = ({
  position,
  amountDecimals,
  coin,
}: {
  position: FuturesPosition;
  amountDecimals: number;
  coin: string;
}) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { realizedPnl, qty_liquidated } = position;
  // Zero and unreadable amounts are neither profit nor loss, as comparisons with NaN are false.
  // They keep the basic colour.
  const isProfit = Number(realizedPnl) > 0;
  const isLoss = Number(realizedPnl) < 0;
  // Rounding down avoids showing a profit higher than it is: with two decimals, 1.239 is displayed
  // as 1.23.
  return (
    <View>
      <Text style={[style.margin, isProfit && style.profit, isLoss && style.loss]}>
        {`${num(realizedPnl, { ...fixedWidthFormat(realizedPnl, amountDecimals), rounding: 'floor' })} ${coin}`}
      </Text>
      {Number(qty_liquidated) !== 0 && (
        <TouchableOpacity
          hitSlop={12}
          onPress={() => navigate('LiquidationDetail', { position_id: position.position_id })}
        >
          <Text style={style.liquidated}>{st('order_state_partial_liquidation')}</Text>
        </TouchableOpacity>
      )}
    </View>
  );
};

/**
 * Opens the records of a position that is still open, hence `isHistory: false`. The margin mode is
 * passed along with the id.
 */
const RecordLink = ({ position: { position_id, isolated_mode: mode } }: { position: FuturesPosition }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity
      role="button"
      hitSlop={12}
      onPress={() => openRecordSheet({ position_id, isHistory: false, mode })}
      style={style.change}
    >
      <Text style={style.margin}>{st('button_view_details')}</Text>
      <ForwardArrow size={12} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * Values on the card of a position that the user has opened manually. Amounts use the coin's decimals, prices those of the pair.
 * `isActive`: the card is visible, so that its prices are updated.
 */
export const usePositionFigures = (position: FuturesPosition, isActive: boolean): GridValue[] => {
  const st = useStr();
  const num = useNum();
  const pair = useSymbolWithDefault(position.symbol);
  // `amount` is a number of decimals here, not a quantity: it is the precision of the position's
  // size in the base coin. `quote` selects the decimals of amounts, whereas `quoteDisplay` is only
  // the text shown behind them.
  const { amount, baseDisplay, quote, quoteDisplay: coin } = pair;
  const { initialMargin, marginRate } = position;
  const explainRate = useMarginRateTip();
  // Shared by margin, position value and closed profit, so that amounts in the same coin are based
  // on the same number of decimals.
  const amountDecimals = getFuturesCoinPrecision(quote);
  // Pushes omit values that depend on the whole account, such as the margin rate. It is unknown until the next response.
  const isMarginRateUnknown = isWebSocketPosition(position) || !marginRate;
  // The margin of isolated positions includes manual additions.
  const margin =
    position.isolated_mode === 'CROSS' ? initialMargin : (position.isolatedMargin ?? initialMargin);
  // Rounded up, so that the margin isn't shown lower than it is: with two decimals, 12.341 becomes
  // 12.35. An isolated position without `isolatedMargin` falls back to the initial margin, and
  // "--" appears if that is missing too.
  const marginText = margin
    ? `${num(margin, { precision: amountDecimals, pad: true, rounding: 'ceil' })} ${coin}`
    : '--';
  // The list has nine entries, or eight for demo positions, which lack the link to records. The
  // index of the margin rate therefore differs between the two, so entries are better found by
  // title than by index.
  return [
    {
      title: st('position_quantity_title'),
      value: `${num(position.positionQuantity, { precision: amount })} ${baseDisplay}`,
    },
    {
      title: st(position.isolated_mode === 'CROSS' ? 'init_margin_label' : 'init_margin_isolate'),
      value: <Margin position={position} text={marginText} />,
    },
    {
      title: st('position_value_title'),
      value: <PositionValue position={position} isActive={isActive} precision={amountDecimals} />,
    },
    {
      title: st('position_avg_price'),
      value: `${num(position.avgPrice, { ...priceFormat(pair), sign: 'never' })} ${coin}`,
    },
    {
      title: st('future_mark_price'),
      value: <MarkPrice position={position} isActive={isActive} />,
      // The texts are looked up when the user taps. The other two explanations are ready-made
      // functions and are passed directly.
      onAsk: () =>
        showExplanation({
          title: st('sf_to_markPrice_tips_title'),
          content: st('sf_to_markPrice_tips_desc'),
        }),
    },
    {
      title: st('future_grid_liquidation_price'),
      value: <Liquidation position={position} isActive={isActive} />,
      onAsk: explainLiquidation,
    },
    {
      title: st('position_closed_pnl'),
      value: <ClosedProfit position={position} amountDecimals={amountDecimals} coin={coin} />,
    },
    // The server keeps no records for demo positions.
    ...(isVirtualSymbol(position.symbol)
      ? []
      : [{ title: st('position_record_title'), value: <RecordLink position={position} /> }]),
    {
      title: st('margin_rate_title'),
      onAsk: explainRate,
      value: isMarginRateUnknown ? '--' : num(marginRate, { ...rateFormat, rounding: 'ceil', sign: 'never' }),
    },
  ];
};

/**
 * `margin` is also the basic style of the closed profit and of the link to records, so a change
 * affects all three. `profit` and `loss` come after it in the style array and replace only its
 * colour.
 */
const styles = createStyles((t) => ({
  margin: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  profit: { color: t.increase },
  loss: { color: t.decrease },
  liquidated: { ...font.tag, color: t.decrease, textDecorationLine: 'underline' },
  change: { flexDirection: 'row', alignItems: 'center', gap: 4 },
}));
