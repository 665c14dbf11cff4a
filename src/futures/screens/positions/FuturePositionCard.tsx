import Pencil from 'lucide-react-native/icons/pencil';
import { useRef } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useBusy } from '@/component/change/busy';
import type { Figure } from '@/component/list/FigureGrid';
import { counted } from '@/component/tabs/counted';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { getPnlPrecision } from '@/market/depth/pnlPrecision';
import { type FuturesPosition, isWebSocketPosition } from '../../account/customAsset';
import { usePosition } from '../../account/futuresAccount';
import { useExitsOfPosition } from '../../exit/liveTriggers';
import { positionInWork } from '../../order/closePositions';
import { openExitSheet } from '../exits/ExitSheet';
import { openTrackSheet } from '../exits/TrackSheet';
import { openCloseSheet } from './ClosePositionSheet';
import { MarkPrice, OpenGain } from './livePrices';
import { reverseInWork, useReversePositionAction } from './reversePosition';
import { TradeCard } from './TradeCard';
import { openMarginSheet } from './MarginSheet';
import { useIsOnScreen } from './onScreen';

/** Of an isolated position it can be changed. */
const Margin = ({ position, text }: { position: FuturesPosition; text: string }) => {
  const { $st } = useTranslators();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  if (position.isolated_mode === 'CROSS' || !position.initialMargin)
    return <Text style={style.margin}>{text}</Text>;
  return (
    <TouchableOpacity
      role="button"
      aria-label={$st('margin_change', { amount: text })}
      hitSlop={12}
      onPress={() => openMarginSheet(position)}
      style={style.change}
    >
      <Text style={style.margin}>{text}</Text>
      <Pencil size={12} color={secondary} />
    </TouchableOpacity>
  );
};

/** Money is told to the coin's decimals, and prices to the pair's. */
const useFigures = (position: FuturesPosition, isActive: boolean): Figure[] => {
  const { $st, $num } = useTranslators();
  const { precision, amount, baseDisplay, quote } = useSymbolWithDefault(position.symbol);
  const { positionValue, initialMargin, maint_price: liquidation, marginRate, realizedPnl } = position;
  const money = getFuturesCoinPrecision(quote);
  const isTold = isWebSocketPosition(position);
  const liquidationText = () => {
    if (isTold || !liquidation) return '--';
    if (Number(liquidation) <= 0) return $st('gf_safe_label');
    const rounding = position.position_side === 'LONG' ? 'up' : 'floor';
    return $num(liquidation, { precision, rounding, subscriptZeros: true });
  };
  const marginText = initialMargin ? $num(initialMargin, { precision: money, rounding: 'ceil' }) : '--';
  return [
    {
      title: $st('position_quantity_title'),
      value: `${$num(position.positionQuantity, { precision: amount })} ${baseDisplay}`,
    },
    {
      title: $st(position.isolated_mode === 'CROSS' ? 'init_margin_label' : 'init_margin_isolate'),
      value: <Margin position={position} text={marginText} />,
    },
    {
      title: $st('position_value_title'),
      value: positionValue ? $num(positionValue, { precision: money }) : '--',
    },
    {
      title: $st('position_avg_price'),
      value: $num(position.avgPrice, { precision, sign: 'never', subscriptZeros: true }),
    },
    { title: $st('future_mark_price'), value: <MarkPrice position={position} isActive={isActive} /> },
    { title: $st('future_grid_liquidation_price'), value: liquidationText() },
    {
      title: $st('position_closed_pnl'),
      value: $num(realizedPnl, { precision: getPnlPrecision(realizedPnl, money), rounding: 'floor' }),
    },
    {
      title: $st('margin_rate_title'),
      value:
        isTold || !marginRate
          ? '--'
          : $num(marginRate, { style: 'percent', precision: 2, rounding: 'ceil', sign: 'never' }),
    },
  ];
};

const LiveCard = ({ position, isActive }: { position: FuturesPosition; isActive: boolean }) => {
  const { $st } = useTranslators();
  const { position_id: id, position_side, leverage, isolated_mode } = position;
  const isLong = position_side === 'LONG';
  const isChanging = useBusy(positionInWork(id));
  const isReversing = useBusy(reverseInWork(id));
  const { tpOrders, slOrders, track } = useExitsOfPosition(id, isActive);
  const exits = tpOrders.length + slOrders.length;
  const { reversePositionAction } = useReversePositionAction();
  const isTold = isWebSocketPosition(position);
  const card = useRef<View>(null);
  const isFollowed = useIsOnScreen(card, isActive);
  const mode = $st(isolated_mode === 'CROSS' ? 'future_trade_cross_short' : 'future_trade_isolated_short');
  return (
    <View ref={card}>
      <TradeCard
        symbol={position.symbol}
        tag={{ text: $st(isLong ? 'tag_position_long' : 'tag_position_short'), isRise: isLong }}
        note={leverage === undefined ? mode : `${mode} ${Number(leverage)}x`}
        aside={<OpenGain position={position} isActive={isFollowed} />}
        figures={useFigures(position, isFollowed)}
        actions={[
          {
            text: counted($st('exits_button'), exits),
            onPress: () => openExitSheet(position),
            disabled: isTold,
          },
          {
            text: counted($st('track_button'), track ? 1 : 0),
            onPress: () => openTrackSheet(position),
            disabled: isTold,
          },
          {
            text: $st('position_reverse'),
            onPress: () => void reversePositionAction(position),
            isBusy: isReversing || isChanging,
            disabled: isTold,
          },
          {
            text: $st('future_operation_close_position'),
            onPress: () => openCloseSheet(position),
            isBusy: isChanging,
          },
        ]}
      />
    </View>
  );
};

/** Reads its own position: a change of another one doesn't draw it again. */
export const FuturePositionCard = ({ id, isActive }: { id: string; isActive: boolean }) => {
  const position = usePosition(id, isActive);
  return position ? <LiveCard position={position} isActive={isActive} /> : null;
};

const styles = createStyles((t) => ({
  margin: { fontSize: 13, lineHeight: 18, color: t.accent, fontVariant: ['tabular-nums'] },
  change: { flexDirection: 'row', alignItems: 'center', gap: 4 },
}));
