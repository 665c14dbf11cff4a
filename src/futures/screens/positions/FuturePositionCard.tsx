import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import Pencil from 'lucide-react-native/icons/pencil';
import { useRef } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { useIsOnScreen } from '@/component/layout/onScreen';
import type { GridValue } from '@/component/row/FigureGrid';
import { type FuturesPosition, isVirtualSymbol, isWebSocketPosition } from '@/futures/account/customAsset';
import { usePosition } from '@/futures/account/futuresAccount';
import { positionLockKey } from '@/futures/account/livePosition';
import { toExits } from '@/futures/exits/exitOrders';
import { areStopsTooLate } from '@/futures/exits/exitProblems';
import { useExitsOfPosition } from '@/futures/orders/liveTriggers';
import { openCloseSheet } from '@/futures/screens/close/openCloseSheet';
import { openRecordSheet } from '@/futures/screens/components/openRecordSheet';
import { type CardAction, TradeCard } from '@/futures/screens/components/TradeCard';
import { usePositionSideTag } from '@/futures/screens/components/usePositionSideTag';
import { openExitSheet } from '@/futures/screens/exits/openExits';
import { openTrailingStopSheet } from '@/futures/screens/exits/openTrailingStopSheet';
import { explainLiquidation } from '@/futures/screens/liquidation/explainLiquidation';
import { useMarginRateTip } from '@/futures/screens/liquidation/useMarginRateTip';
import { openMarginSheet } from '@/futures/screens/margin/openMarginSheet';
import { useReversePositionAction } from '@/futures/screens/reverse/useReversePositionAction';
import { modeText } from '@/futures/share/modeText';
import { openPositionPoster } from '@/futures/share/openPositionPoster';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { priceFormat } from '@/market/pair/priceFormat';
import { fixedWidthFormat, rateFormat } from '@/network/number/moneyFormat';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { openPoster } from '@/share/openPoster';
import { labelWithExitCount } from './labelWithExitCount';
import { Liquidation, MarkPrice, PositionValue, UnrealizedProfit } from './livePrices';

/** The margin of a position. For isolated positions, a tap changes it. */
const Margin = ({ position, text }: { position: FuturesPosition; text: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  if (position.isolated_mode === 'CROSS' || !position.initialMargin)
    return <Text style={style.margin}>{text}</Text>;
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
  return (
    <View>
      <Text
        style={[style.margin, Number(realizedPnl) < 0 ? style.loss : Number(realizedPnl) > 0 && style.profit]}
      >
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

/** Values of the card. Amounts use the coin's decimals, prices those of the pair. */
const useFigures = (position: FuturesPosition, isActive: boolean): GridValue[] => {
  const st = useStr();
  const num = useNum();
  const pair = useSymbolWithDefault(position.symbol);
  const { amount, baseDisplay, quote, quoteDisplay: coin } = pair;
  const { initialMargin, marginRate } = position;
  const explainRate = useMarginRateTip();
  const amountDecimals = getFuturesCoinPrecision(quote);
  // A position that is only known from a push lacks some values.
  const isIncomplete = isWebSocketPosition(position);
  // The margin of isolated positions includes manual additions.
  const margin =
    position.isolated_mode === 'CROSS' ? initialMargin : (position.isolatedMargin ?? initialMargin);
  const marginText = margin
    ? `${num(margin, { precision: amountDecimals, pad: true, rounding: 'ceil' })} ${coin}`
    : '--';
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
      value:
        isIncomplete || !marginRate
          ? '--'
          : num(marginRate, { ...rateFormat, rounding: 'ceil', sign: 'never' }),
    },
  ];
};

/** The mark price at the time of the account's last update. */
const reportedMarkPrice = ({ positionValue, positionQuantity }: FuturesPosition) =>
  new SafeDecimal(orNaN(positionValue)).div(positionQuantity).abs();

const LiveCard = ({ position, isActive }: { position: FuturesPosition; isActive: boolean }) => {
  const st = useStr();
  const { position_id: id, position_side } = position;
  const isLong = position_side === 'LONG';
  const isKnownSide = position_side !== 'unknown';
  const isChanging = useBusy(positionLockKey(id));
  // `isCounted` is false while some exits are unknown.
  const { isCounted, tpOrders, slOrders, trailingStop } = useExitsOfPosition(id, isActive);
  const exitCount = tpOrders.length + slOrders.length;
  const isStopTooLate = areStopsTooLate(
    toExits(slOrders),
    {
      liquidation: position.maint_price,
      isLong,
      // Only used to find out on which side of the price the liquidation is, so the mark price of the last update is good enough.
      prices: { LASTPRICE: reportedMarkPrice(position) },
    },
    position.positionQuantity,
  );
  const locale = useLocale();
  // Counts of exits make their buttons wider, so this one is shortened to an icon, or to a letter in Chinese.
  const reverseMark = exitCount || trailingStop ? (locale.startsWith('zh') ? '反' : ArrowUpDown) : undefined;
  const { reversePositionAction, isReversing } = useReversePositionAction(position);
  const isIncomplete = isWebSocketPosition(position);
  const symbol = useSymbolWithDefault(position.symbol);
  const card = useRef<View>(null);
  // Prices are only updated while the card is on the screen.
  const isVisible = useIsOnScreen(card, isActive);
  // Hidden while the position's side is unknown. Closing isn't, as it derives the side from the sign of the quantity.
  const changes: CardAction[] = [
    {
      // `id`: a stable key, as the text changes with the number of exits.
      id: 'exits',
      text: labelWithExitCount(st('exits_button'), isCounted, exitCount),
      onPress: () => openExitSheet(position),
      disabled: isIncomplete,
    },
    {
      id: 'track',
      text: labelWithExitCount(st('track_button'), isCounted, trailingStop ? 1 : 0),
      onPress: () => openTrailingStopSheet(position),
      disabled: isIncomplete,
    },
    {
      text: st('position_reverse'),
      mark: reverseMark,
      onPress: () => void reversePositionAction(),
      isBusy: isReversing || isChanging,
      disabled: isIncomplete,
    },
  ];
  return (
    <View ref={card}>
      <TradeCard
        symbol={position.symbol}
        tag={usePositionSideTag(position_side)}
        note={modeText(position)}
        onShare={isKnownSide ? () => openPoster(() => openPositionPoster(position, symbol)) : undefined}
        aside={<UnrealizedProfit position={position} isActive={isVisible} />}
        figures={useFigures(position, isVisible)}
        warning={
          isKnownSide && !isIncomplete && isStopTooLate
            ? { text: st('one_click_late_stop_title'), onPress: () => openExitSheet(position) }
            : undefined
        }
        actions={[
          ...(isKnownSide ? changes : []),
          {
            text: st('future_operation_close_position'),
            onPress: () => openCloseSheet(position),
            isBusy: isChanging,
          },
        ]}
      />
    </View>
  );
};

/** Subscribes to its own position only, to avoid renders for others. */
export const FuturePositionCard = ({ id, isActive }: { id: string; isActive: boolean }) => {
  const position = usePosition(id, isActive);
  return position ? <LiveCard position={position} isActive={isActive} /> : null;
};

const styles = createStyles((t) => ({
  margin: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  profit: { color: t.increase },
  loss: { color: t.decrease },
  liquidated: { ...font.tag, color: t.decrease, textDecorationLine: 'underline' },
  change: { flexDirection: 'row', alignItems: 'center', gap: 4 },
}));
