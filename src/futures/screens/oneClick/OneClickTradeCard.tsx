import type { ComponentProps } from 'react';
import { accountInfo } from '@/account/state/accountInfo';
import { useStr } from '@/base/texts/translate';
import {
  getHistoryPositionAVGPrice as averageEntryPriceOf,
  isHistoryOrder,
  isPropTradingOrder,
  isWaitingOpenOrder,
} from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { TradeCard } from '@/futures/screens/components/TradeCard';
import { sharedOrderOf } from '@/futures/screens/open/copy/sharedOrder';
import { isOrderMode, orderModes } from '@/futures/screens/open/oneClick/orderModes';
import { oneClickPoster } from '@/futures/share/oneClickPoster';
import { copyOrderParams, orderPoster } from '@/futures/share/orderPoster';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { openPoster } from '@/share/openPoster';
import { useOneClickPair } from './useOneClickPair';

interface Props extends Omit<ComponentProps<typeof TradeCard>, 'symbol' | 'tag' | 'note' | 'onShare'> {
  order: OneClickOrder;
  /** Leverage or state. */
  note: string;
}

/** The card of a one-click position in any state, with its displayed pair and side. */
export const OneClickTradeCard = ({ order, note, ...card }: Props) => {
  const st = useStr();
  const { pair, displayedPair } = useOneClickPair(order);
  const { symbolForUI, symbolMode, sideForUI, isSideUnknown, is_bonus, investment_from, mode } = order;
  const isLong = sideForUI === 'BUY';
  const notes = [
    note,
    isOrderMode(mode) && st(orderModes[mode].title),
    // USDT-margined pairs have the same display name.
    symbolMode === GridFuturesMode.coin_m && st('picker_coin_m'),
    // Losses of positions paid with a bonus are covered by the exchange.
    is_bonus && st('one_click_bonus_tag'),
    isPropTradingOrder(investment_from) && st('home_quick_features_prop_trading'),
  ];
  // Undefined if other users can't copy the position, for example because it has ended.
  const sharedOrder = sharedOrderOf(order, displayedPair);
  const share = () => {
    // Before the position opens, the poster shows the order. Afterwards it shows the profit, and its text the order to copy.
    if (sharedOrder && isWaitingOpenOrder(order)) return openPoster(orderPoster(sharedOrder));
    const text = sharedOrder && copyOrderParams(sharedOrder, accountInfo.read().referralCode);
    openPoster({ ...oneClickPoster(order, { pair, displayedPair }), text });
  };
  // Cancelled openings and positions that are still being settled have no result to share.
  const hasResult = isHistoryOrder(order) && !order.is_settling && Number(averageEntryPriceOf(order)) > 0;
  return (
    <TradeCard
      symbol={`${symbolForUI.base}/${symbolForUI.quote}`}
      traded={`${order.base}/${order.quote}`}
      tag={
        isSideUnknown
          ? undefined
          : { text: st(isLong ? 'tag_position_long' : 'tag_position_short'), isRise: isLong }
      }
      note={notes.filter(Boolean).join(' · ')}
      onShare={!isSideUnknown && (sharedOrder || hasResult) ? share : undefined}
      {...card}
    />
  );
};
