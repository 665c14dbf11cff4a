import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { toast } from '@/component/toast/toast';
import { leverageText } from '@/futures/account/leverageText';
import { wholeExitsOf } from '@/futures/exits/displayedExits';
import { reportExitsOutcome } from '@/futures/exits/reportMissingExits';
import { setOneClickExits } from '@/futures/exits/setOneClickExits';
import { addedMarginOf, isWaitingTriggerOrder, totalInvestedIn } from '@/futures/oneClick/figures';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { refreshActiveOrders } from '@/futures/oneClick/orderLists';
import { cancelOneClick } from '@/futures/orders/cancelOneClick';
import { useTierText } from '@/futures/screens/bestPrice/useTierText';
import { confirmRemovalsAndSave } from '@/futures/screens/exits/cancelExit';
import { openExitsOfOpening } from '@/futures/screens/exits/openExitsOfOpening';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { OneClickTradeCard } from '@/futures/screens/oneClick/OneClickTradeCard';
import { LatestPrice } from '@/futures/screens/oneClick/position/livePrices';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { buildTierFromOrder } from '@/futures/terms/bboTiers';
import { marginFormat } from '@/market/pair/marginFormat';
import { priceFormat } from '@/market/pair/priceFormat';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';

interface Props {
  order: OneClickOrder;
  /** Whether the card is visible. Only then, it updates the latest price. */
  isActive: boolean;
  /** Called after cancelling, for example to leave the detail page. */
  onCancelled?: () => void;
}

/**
 * A one-click position that opens when the market reaches its price. Until then, the user can cancel it, or change its exits: the
 * take-profit and the stop-loss.
 */
export const PendingPositionCard = ({ order, isActive, onCancelled }: Props) => {
  const st = useStr();
  const num = useNum();
  // `pair` is the traded one. Coin-margined pairs are displayed inverted, as `displayedPair`.
  const { pair, displayedPair, coin } = useOneClickPair(order);
  const exitText = useExitText(displayedPair, coin);
  const tierText = useTierText();
  // The order book level that determines the limit price. Undefined for a fixed price.
  const tier = buildTierFromOrder(order);
  const isBusy = useBusy(oneClickLockKey(order.hm_order_id));
  const { priceForUI, quote_invest: invest } = order;
  const isTrigger = isWaitingTriggerOrder(order);
  const exits = wholeExitsOf(order);
  const [tp, sl] = exits ?? [];
  const setExits = () => {
    // One of the exits is unknown. As both are saved together, neither can be changed.
    if (!exits) {
      refreshActiveOrders();
      return toast(st('error_code_FIGURE_UNKNOWN'));
    }
    // Exits are calculated from the opening price, as the current price can be far from it. `triggerPrice` is the opening price
    // of limit orders, too.
    return openExitsOfOpening({
      symbol: pair,
      side: order.sideForUI,
      leverage: Number(order.leverage),
      // `reverseMargin`: margin in addition to the investment.
      investInfo: { invest: invest ?? '', reverseMargin: addedMarginOf(order).toFixed() },
      orderMode: isTrigger ? 'Trigger' : 'Limit',
      triggerPrice: priceForUI,
      exits,
      order,
      onEnter: (changedExits) =>
        void confirmRemovalsAndSave(changedExits, () =>
          setOneClickExits(
            order,
            changedExits,
            reportExitsOutcome(changedExits, exits, order.hm_order_id, st('exits_done')),
          ),
        ),
    });
  };
  const cancel = async () => {
    const { status } = await cancelOneClick(order, reportOrderOutcome(st('one_click_cancelled')));
    if (status === 'accepted') onCancelled?.();
  };
  return (
    <OneClickTradeCard
      order={order}
      note={st(isTrigger ? 'sf_trigger_status' : 'sf_limit_status')}
      figures={[
        {
          title: st(isTrigger ? 'word_trigger_price' : 'word_price'),
          value: priceForUI ? num(priceForUI, priceFormat(displayedPair)) : '--',
        },
        { title: st('one_click_latest'), value: <LatestPrice order={order} isActive={isActive} /> },
        {
          title: st('one_click_invest'),
          value: invest ? `${num(totalInvestedIn(order), marginFormat(pair.quote))} ${coin}` : '--',
        },
        { title: st('futures_leverage'), value: leverageText(order.leverage) },
        { title: st('word_take_profit'), value: exitText(tp) },
        { title: st('futures_stop_loss'), value: exitText(sl) },
        ...(tier ? [{ title: st('bbo_tier'), value: tierText(tier) }] : []),
      ]}
      actions={[
        ...(order.isSideUnknown ? [] : [{ text: st('exits_button'), onPress: setExits, isBusy }]),
        {
          text: st('button_cancel'),
          onPress: () => void cancel(),
          isBusy,
        },
      ]}
    />
  );
};
