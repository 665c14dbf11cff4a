import { type EndedPosition, useCashflows } from '@/futures/records/positionRecords';
import { HistoryPositionCard } from './HistoryPositionCard';

/** Costs are asked for so many positions at once: those of a long list don't fit into one request. */
const together = 20;

interface Props {
  data: EndedPosition;
  /** The list in which it stands. */
  among: readonly EndedPosition[];
  isActive?: boolean;
}

/** A position of a list, with what it has cost. */
export const EndedPositionRow = ({ data, among, isActive }: Props) => {
  const place = among.indexOf(data);
  const first = place - (place % together);
  const flowsOf = useCashflows(among.slice(first, first + together), { isHistory: true, isActive });
  return <HistoryPositionCard data={data} cashflows={flowsOf(data.position_id)} />;
};
