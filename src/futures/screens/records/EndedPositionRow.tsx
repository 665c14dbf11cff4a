import { useCashflows } from '@/futures/records/cashflows';
import { type EndedPosition } from '@/futures/records/endedPositions';
import { HistoryPositionCard } from './HistoryPositionCard';

/** Number of positions per request for costs, as a request can't contain all ids of a long list. */
const batchSize = 20;

interface Props {
  data: EndedPosition;
  /** The whole list that contains `data`. Neighbouring positions load their costs in one request. */
  allPositions: readonly EndedPosition[];
  /** If false, the costs aren't loaded. Default: true. */
  isActive?: boolean;
}

/** A closed position with its costs. */
export const EndedPositionRow = ({ data, allPositions, isActive }: Props) => {
  const index = allPositions.indexOf(data);
  const batchStart = index - (index % batchSize);
  // The rows of a batch pass the same positions, so they share one request.
  const flowsOf = useCashflows(allPositions.slice(batchStart, batchStart + batchSize), {
    isHistory: true,
    isEnabled: isActive,
  });
  return <HistoryPositionCard data={data} cashflows={flowsOf(data.position_id)} />;
};
