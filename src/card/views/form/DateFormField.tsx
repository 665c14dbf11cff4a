/*
 * Shows a date in a choice field and opens a day picker when it is pressed. The form keeps the
 * date as text in one fixed format, while the field displays it through the date formatter.
 */
import dayjs from 'dayjs';
import { showDayChoice } from '@/component/date/DayChoice';
import { ChoiceField } from '@/component/form/ChoiceField';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** Format that issuers expect: "1990/01/31". */
const dayFormat = 'YYYY/MM/DD';

/** Maximum age in years. */
const maxAge = 100;

interface Props {
  label: string;
  value?: string;
  onChange: (day: string) => void;
  /** The latest date that can be chosen. */
  maximumDate: Date;
  error?: string;
}

export const DateFormField = ({ label, value, onChange, maximumDate, error }: Props) => {
  const { year_day } = useDateFormatter();
  // Without this check, a missing value would become today, as `dayjs(undefined)` is the current
  // time.
  const chosen = value ? dayjs(value) : undefined;
  const choose = () =>
    showDayChoice({
      title: label,
      chosen: chosen?.toDate(),
      first: dayjs(maximumDate).subtract(maxAge, 'year').toDate(),
      last: maximumDate,
      onChoose: (day) => onChange(dayjs(day).format(dayFormat)),
    });
  return (
    <ChoiceField label={label} value={chosen && year_day(chosen.valueOf())} error={error} onPress={choose} />
  );
};
