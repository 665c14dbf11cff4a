import { useLocale } from '@/base/texts/translate';
import { intervalsWith, intervalText } from '@/bot/orders/intervals';
import { OptionRow } from './OptionRow';

interface Props {
  title: string;
  /** Seconds. */
  intervals: readonly number[];
  /** Seconds. Becomes an option even if `intervals` doesn't contain it. */
  value: string;
  onChange: (interval: string) => void;
}

/** Selects the interval between trades. */
export const IntervalRow = ({ title, intervals, value, onChange }: Props) => {
  // `intervalText` isn't a hook: render again when the language changes.
  useLocale();
  return (
    <OptionRow
      title={title}
      options={intervalsWith(intervals, value).map((interval) => ({
        value: String(interval),
        title: intervalText(interval),
      }))}
      value={value}
      onChange={onChange}
    />
  );
};
