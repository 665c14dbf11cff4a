import { checkStopPercents } from '@/bot/rebalance/stopPercent';
import { StopField, type StopSide, stopSides } from './StopField';

type Percents = Record<StopSide, string>;

interface Props {
  value: Percents;
  onChange: (part: Partial<Percents>) => void;
}

/** At which gain and at which loss a bot ends, in percent of its investment. */
export const PercentStops = ({ value, onChange }: Props) =>
  stopSides.map((side) => (
    <StopField
      key={side}
      side={side}
      unit="%"
      precision={2}
      value={{ level: value[side] }}
      onChange={({ level }) => onChange({ [side]: level })}
      problemOf={(level) => checkStopPercents({ [side]: level })}
    />
  ));
