import { intervalText } from '@/bot/orderSize/intervals';
import { OptionRow } from './OptionRow';

interface Props {
  title: string;
  /** In seconds. */
  intervals: readonly number[];
  value: string;
  onChange: (interval: string) => void;
}

/** The time between two trades. A copied one is offered beside the usual ones. */
export const IntervalRow = ({ title, intervals, value, onChange }: Props) => {
  const offered = [...new Set([...intervals, Number(value)])].toSorted((a, b) => a - b);
  return (
    <OptionRow
      title={title}
      options={offered.map((interval) => ({ value: String(interval), title: intervalText(interval) }))}
      value={value}
      onChange={onChange}
    />
  );
};
