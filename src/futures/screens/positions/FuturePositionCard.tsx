import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import { useRef } from 'react';
import { View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { useIsOnScreen } from '@/component/layout/onScreen';
import { type FuturesPosition, isWebSocketPosition } from '@/futures/account/customAsset';
import { usePosition } from '@/futures/account/futuresAccount';
import { positionLockKey } from '@/futures/account/livePosition';
import { toExits } from '@/futures/exits/exitOrders';
import { areStopsTooLate } from '@/futures/exits/liquidationChecks';
import { useExitsOfPosition } from '@/futures/orders/liveTriggers';
import { openCloseSheet } from '@/futures/screens/close/openCloseSheet';
import { type CardAction, TradeCard } from '@/futures/screens/components/TradeCard';
import { usePositionSideTag } from '@/futures/screens/components/usePositionSideTag';
import { openExitSheet } from '@/futures/screens/exits/openExits';
import { openTrailingStopSheet } from '@/futures/screens/exits/openTrailingStopSheet';
import { useReversePositionAction } from '@/futures/screens/reverse/useReversePositionAction';
import { modeText } from '@/futures/share/modeText';
import { openPositionPoster } from '@/futures/share/openPositionPoster';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { openPoster } from '@/share/openPoster';
import { labelWithExitCount } from './labelWithExitCount';
import { UnrealizedProfit } from './livePrices';
import { usePositionFigures } from './usePositionFigures';

/** Approximate market price: the mark price at the time of the account's last update. */
const approximatePriceOf = ({ positionValue, positionQuantity }: FuturesPosition) =>
  new SafeDecimal(orNaN(positionValue)).div(positionQuantity).abs();

const LiveCard = ({ position, isActive }: { position: FuturesPosition; isActive: boolean }) => {
  const st = useStr();
  const { position_id: id, position_side } = position;
  const isLong = position_side === 'LONG';
  const isSideKnown = position_side !== 'unknown';
  const isChanging = useBusy(positionLockKey(id));
  // `isCounted` is false while some exits are unknown.
  const { isCounted, tpOrders, slOrders, trailingStop } = useExitsOfPosition(id, isActive);
  const exitCount = tpOrders.length + slOrders.length;
  // The position would be liquidated before its stop-losses close it. The card then shows a warning.
  const isStopTooLate = areStopsTooLate(
    toExits(slOrders),
    {
      liquidation: position.maint_price,
      isLong,
      // Only used to find out whether the liquidation price is above or below the market.
      prices: { LASTPRICE: approximatePriceOf(position) },
    },
    position.positionQuantity,
  );
  const locale = useLocale();
  // The buttons for exits get wider when they show a count. The button "Reverse" then shows an icon, or one character in Chinese.
  const shortReverseText = locale.startsWith('zh') ? '反' : ArrowUpDown;
  const reverseMark = exitCount || trailingStop ? shortReverseText : undefined;
  const { reversePositionAction, isReversing } = useReversePositionAction(position);
  // The last update came by WebSocket and omitted values, without which the position can't be changed. The next response adds them.
  const isIncomplete = isWebSocketPosition(position);
  const symbol = useSymbolWithDefault(position.symbol);
  const card = useRef<View>(null);
  // Prices are only updated while the card is on the screen.
  const isVisible = useIsOnScreen(card, isActive);
  // Actions that need the position's side, so they are hidden while it is unknown.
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
        onShare={isSideKnown ? () => openPoster(() => openPositionPoster(position, symbol)) : undefined}
        aside={<UnrealizedProfit position={position} isActive={isVisible} />}
        figures={usePositionFigures(position, isVisible)}
        warning={
          isSideKnown && !isIncomplete && isStopTooLate
            ? { text: st('one_click_late_stop_title'), onPress: () => openExitSheet(position) }
            : undefined
        }
        actions={[
          ...(isSideKnown ? changes : []),
          // Always available: closing derives the side from the sign of the quantity.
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

/** An open position with its profit and actions. Subscribes to this position only, to avoid renders for others. */
export const FuturePositionCard = ({ id, isActive }: { id: string; isActive: boolean }) => {
  const position = usePosition(id, isActive);
  return position ? <LiveCard position={position} isActive={isActive} /> : null;
};
