import { isPropTradingOrder } from '../../oneClick/figures';
import type { ComponentProps } from 'react';
import { useStr } from '@/base/texts/translate';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import type { OneClickPosition } from '../../oneClick/OneClickPosition';
import { shareOrder } from '../../open/shareOrder';
import { TradeCard } from '../pieces/TradeCard';
import { isOrderMode, orderModes } from '../open/oneClick/orderModes';
import { sharedOrderOf } from '../open/copy/sharedOrder';
import { useOneClickPair } from '../pieces/useOneClickPair';

interface Props extends Omit<ComponentProps<typeof TradeCard>, 'symbol' | 'tag' | 'note' | 'onShare'> {
  order: OneClickPosition;
  /** Leverage, or a state. */
  note: string;
}

/** The card of a one-click position in any of its states, under the names by which the user knows it. */
export const OneClickTradeCard = ({ order, note, ...card }: Props) => {
  const st = useStr();
  const { shown } = useOneClickPair(order);
  const { symbolForUI, symbolMode, sideForUI, is_bonus, investment_from, mode } = order;
  const isLong = sideForUI === 'BUY';
  const notes = [
    note,
    isOrderMode(mode) && st(orderModes[mode].title),
    // The pair that is margined in dollars goes by the same name.
    symbolMode === GridFuturesMode.coin_m && st('picker_coin_m'),
    // Whoever sees a loss wants to know whose money it is.
    is_bonus && st('one_click_bonus_tag'),
    isPropTradingOrder(investment_from) && st('home_quick_features_prop_trading'),
  ];
  const shared = sharedOrderOf(order, shown);
  return (
    <TradeCard
      symbol={`${symbolForUI.base}/${symbolForUI.quote}`}
      traded={`${order.base}/${order.quote}`}
      tag={{ text: st(isLong ? 'tag_position_long' : 'tag_position_short'), isRise: isLong }}
      note={notes.filter(Boolean).join(' · ')}
      onShare={shared && (() => void shareOrder(shared))}
      {...card}
    />
  );
};
