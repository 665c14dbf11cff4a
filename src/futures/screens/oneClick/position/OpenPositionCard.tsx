import { isWaitingOpenOrder } from '@/futures/oneClick/figures';
import { marketStepOf } from '@/futures/oneClick/marketStep';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { MarketStepCard } from '@/futures/screens/oneClick/progress/MarketStepCard';
import { PendingPositionCard } from '@/futures/screens/oneClick/progress/PendingPositionCard';
import {
  isBeingCreated,
  StartingPositionCard,
} from '@/futures/screens/oneClick/progress/StartingPositionCard';
import { PositionCard } from './PositionCard';

interface Props {
  order: OneClickOrder;
  /** Prices are updated only while true. */
  isActive: boolean;
  /** The card is on the position's own page, and needs no link to it. */
  isOnOwnPage?: boolean;
  /** Called after the user has cancelled an order that was still waiting for its price. */
  onCancelled?: () => void;
}

/** The card of a one-click position that hasn't ended: waiting for its price, trading at the market, being created, or open. */
export const OpenPositionCard = ({ order, isActive, isOnOwnPage, onCancelled }: Props) => {
  const step = marketStepOf(order);
  if (step) return <MarketStepCard {...{ order, step, isActive, isOnOwnPage }} />;
  if (isWaitingOpenOrder(order))
    return <PendingPositionCard order={order} isActive={isActive} onCancelled={onCancelled} />;
  if (isBeingCreated(order)) return <StartingPositionCard order={order} />;
  return <PositionCard {...{ order, isActive, isOnOwnPage }} />;
};
