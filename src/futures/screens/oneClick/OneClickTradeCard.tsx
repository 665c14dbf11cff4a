import type { ComponentProps } from 'react';
import { useStr } from '@/base/texts/translate';
import type { SimpleFuturesOrder } from '../../oneClick/oneClickOrder';
import { TradeCard } from '../pieces/TradeCard';

interface Props extends Omit<ComponentProps<typeof TradeCard>, 'symbol' | 'tag'> {
  order: SimpleFuturesOrder;
}

/** The card of a one-click position in any of its states, under the names by which the user knows it. */
export const OneClickTradeCard = ({ order: { symbolForUI, sideForUI }, ...card }: Props) => {
  const st = useStr();
  const isLong = sideForUI === 'BUY';
  return (
    <TradeCard
      symbol={`${symbolForUI.base}/${symbolForUI.quote}`}
      tag={{ text: st(isLong ? 'tag_position_long' : 'tag_position_short'), isRise: isLong }}
      {...card}
    />
  );
};
