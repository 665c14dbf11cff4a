import { isWaitingOpenOrder } from '@/futures/oneClick/figures';
import { stepOf } from '@/futures/oneClick/marketStep';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { CreatingCard, isBeingCreated } from '@/futures/screens/oneClick/progress/CreatingCard';
import { WaitingCard } from '@/futures/screens/oneClick/progress/WaitingCard';
import { WorkCard } from '@/futures/screens/oneClick/progress/WorkCard';
import { PositionCard } from './PositionCard';

interface Props {
  order: OneClickPosition;
  isActive: boolean;
  /** Called after the opening was cancelled. */
  onCancelled?: () => void;
}

/** The card of a one-click position that hasn't ended: pending, trading at the market, or open. */
export const RunningCard = ({ order, isActive, onCancelled }: Props) => {
  const step = stepOf(order);
  if (step) return <WorkCard order={order} step={step} isActive={isActive} />;
  if (isWaitingOpenOrder(order))
    return <WaitingCard order={order} isActive={isActive} onCancelled={onCancelled} />;
  if (isBeingCreated(order)) return <CreatingCard order={order} />;
  return <PositionCard order={order} isActive={isActive} />;
};
