/*
 * Renders an open one-click position as a trade card with its profit, figures and buttons.
 * `PositionCard` measures its own visibility and hands it to the live price parts, so prices pause
 * for a card that is off screen. The figures come from `useFigures`, which puts the rows of
 * `useOpeningFigures` first while the opening order is partly filled. The buttons open sheets for
 * exits, adding, closing and the menu, and pass them the order as it was at the last render.
 * Changes to the position share one lock, which marks the affected buttons as busy.
 */
import { useRef } from 'react';
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { AlertOb } from '@/component/alert/AlertOb';
import { useIsOnScreen } from '@/component/layout/onScreen';
import type { GridValue } from '@/component/row/FigureGrid';
import { leverageText } from '@/futures/account/leverageText';
import { isNotFullFilledOrder, openQuantityOf, totalInvestedIn } from '@/futures/oneClick/figures';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { cancelOneClick } from '@/futures/orders/cancelOneClick';
import { useTierText } from '@/futures/screens/bestPrice/useTierText';
import { openOneClickClose } from '@/futures/screens/close/openOneClickClose';
import type { CardAction } from '@/futures/screens/components/TradeCard';
import { openExitsOfPosition } from '@/futures/screens/exits/openOneClickExits';
import { explainLiquidation } from '@/futures/screens/liquidation/explainLiquidation';
import { MarginTip } from '@/futures/screens/margin/MarginTip';
import { OneClickTradeCard } from '@/futures/screens/oneClick/OneClickTradeCard';
import { sizesOf } from '@/futures/screens/oneClick/sizes';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { canBeIncreased, openAddSheet } from '@/futures/screens/open/oneClick/openAddSheet';
import { buildTierFromOrder } from '@/futures/terms/bboTiers';
import { marginFormat } from '@/market/pair/marginFormat';
import { priceFormat } from '@/market/pair/priceFormat';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { LatestPrice, Liquidation, LiveProfit } from './livePrices';
import { openPositionMenu } from './openPositionMenu';
import { PositionExits } from './PositionExits';

/**
 * `useFigures` takes the same shape, but `PositionCard` gives it the measured visibility as
 * `isActive`, which is narrower than the value it received itself.
 */
interface Props {
  order: OneClickOrder;
  /** Live prices pause while this is false, which is when the page or the card isn't visible. */
  isActive: boolean;
  /** Omits the link to the position's page from the menu. */
  isOnOwnPage?: boolean;
}

/** For positions whose opening order is only partly filled: its progress and price. */
const useOpeningFigures = (order: OneClickOrder): GridValue[] => {
  const st = useStr();
  const num = useNum();
  const { displayedPair } = useOneClickPair(order);
  const tierText = useTierText();
  // This return has to stay below the hooks above. An order changes from partly to completely
  // filled while its card is mounted, and React needs the same hooks in each render.
  if (!isNotFullFilledOrder(order)) return [];
  const { quote_invest, leverage, price, priceForUI } = order;
  // The investment is the margin, so the ordered value is margin times leverage. With 100 invested
  // at 10x, 1000 is ordered. If 0.005 is open at a price of 60000, the filled value is 300 and the
  // share is 0.3, shown as 30%.
  const orderedValue = new SafeDecimal(orNaN(quote_invest)).times(orNaN(leverage));
  // Uses `price`, that of the traded pair, like the ordered value, and not the displayed `priceForUI`.
  const filledValue = openQuantityOf(order).abs().times(orNaN(price));
  // A zero ordered value gives no share, as dividing by it has no meaningful result. An undefined
  // share and one that isn't above zero both read "--". The share is capped at 1 and rounded down,
  // so the row can't exceed 100% and an almost filled order doesn't look complete.
  const filledShare = orderedValue.isZero() ? undefined : filledValue.div(orderedValue);
  // An order that yields a price tier shows the tier's name as the title of the price row, others
  // the plain word for price. The value is `priceForUI` in both cases, and a missing or zero price
  // reads "--".
  const tier = buildTierFromOrder(order);
  return [
    {
      title: st('word_filled'),
      value: filledShare?.greaterThan(0)
        ? num(SafeDecimal.min(1, filledShare), { style: 'percent', precision: 1, rounding: 'floor' })
        : '--',
    },
    {
      title: tier ? tierText(tier) : st('word_price'),
      value: Number(priceForUI) ? num(priceForUI ?? '', priceFormat(displayedPair)) : '--',
    },
  ];
};

/**
 * Returns six fixed rows, preceded by two more while the opening order is partly filled.
 * Liquidation and latest price are passed as components that subscribe to the ticker themselves,
 * so a price update doesn't have to rebuild this list.
 */
const useFigures = ({ order, isActive }: Props): GridValue[] => {
  const st = useStr();
  const num = useNum();
  const { pair, displayedPair, coin } = useOneClickPair(order);
  // The `??` falls back to the computed open quantity only if `position_qty` is null or undefined,
  // so a reported zero is kept. The conversion uses the traded pair, while the label next to the
  // number names the base of the displayed pair.
  const quantity = sizesOf(order, pair).toDisplayed(order.position_qty ?? openQuantityOf(order).toFixed());
  const entryPrice = order.active_position_avg_price_for_ui;
  return [
    ...useOpeningFigures(order),
    {
      title: st('position_quantity_title'),
      value: `${num(quantity)} ${displayedPair.baseDisplay}`,
    },
    {
      title: st('one_click_invest'),
      value: `${num(totalInvestedIn(order), marginFormat(pair.quote))} ${coin}`,
    },
    {
      title: st('future_grid_liquidation_price'),
      value: <Liquidation order={order} isActive={isActive} />,
      onAsk: explainLiquidation,
    },
    {
      title: st('position_avg_price'),
      value: Number(entryPrice) ? num(entryPrice, priceFormat(displayedPair)) : '--',
    },
    { title: st('one_click_latest'), value: <LatestPrice order={order} isActive={isActive} /> },
    { title: st('exits_button'), value: <PositionExits order={order} /> },
  ];
};

/**
 * Card of an open one-click position, with its values and actions. A one-click position is a futures position with its own margin.
 */
export const PositionCard = ({ order, isActive, isOnOwnPage }: Props) => {
  const st = useStr();
  const card = useRef<View>(null);
  // The ref belongs to the outer view, which therefore has to wrap the whole card for the
  // measurement to be right. Pass `isVisible`, not `isActive`, to anything with live prices.
  const isVisible = useIsOnScreen(card, isActive);
  // The key contains the order's id, so a change to one position leaves the buttons of the other
  // cards usable.
  const isChanging = useBusy(oneClickLockKey(order.hm_order_id));
  // The same check decides the opening rows, the note and the second button, which keeps the three
  // in agreement.
  const isPartlyFilled = isNotFullFilledOrder(order);
  // Nothing is cancelled unless the user confirms. Dismissing the alert with the other button
  // leaves the rest of the order waiting.
  const confirmCancelRemainder = () =>
    AlertOb({
      title: st('one_click_cancel_rest_title'),
      content: st('one_click_cancel_rest_about'),
      cancelText: st('one_click_cancel_rest_keep'),
      okText: st('one_click_cancel_rest'),
    }).subscribe(
      (isConfirmed) =>
        isConfirmed && void cancelOneClick(order, reportOrderOutcome(st('one_click_cancelled'))),
    );
  // Cancelling the rest and adding to the position share one slot, so a position can't be
  // increased from here while its opening order is still being filled. If it can't be increased
  // for another reason, the button stays in place but is disabled.
  const secondAction: CardAction = isPartlyFilled
    ? {
        text: st('one_click_cancel_rest'),
        onPress: confirmCancelRemainder,
        isBusy: isChanging,
      }
    : {
        text: st('one_click_add'),
        onPress: () => openAddSheet(order),
        disabled: !canBeIncreased(order),
        isBusy: isChanging,
      };
  // `useFigures` is a hook called inside this JSX, so no early return may be added above it. The
  // note drops its false part before joining: a filled position shows just the leverage, without a
  // trailing dot.
  return (
    <View ref={card}>
      <MarginTip order={order} isActive={isVisible} />
      <OneClickTradeCard
        order={order}
        note={[leverageText(order.leverage), isPartlyFilled && st('orders_filled_partly')]
          .filter(Boolean)
          .join(' · ')}
        aside={<LiveProfit order={order} isActive={isVisible} />}
        figures={useFigures({ order, isActive: isVisible })}
        actions={[
          // A position of unknown side can only be closed.
          ...(order.isSideUnknown
            ? []
            : [
                { text: st('exits_button'), onPress: () => openExitsOfPosition(order) },
                secondAction,
                { text: st('word_more'), onPress: () => openPositionMenu(order, isOnOwnPage) },
              ]),
          {
            text: st('future_operation_close_position'),
            onPress: () => openOneClickClose(order),
            isBusy: isChanging,
          },
        ]}
      />
    </View>
  );
};
