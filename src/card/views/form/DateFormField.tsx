import dayjs from 'dayjs';
import { showDayChoice } from '@/component/date/DayChoice';
import { ChoiceField } from '@/component/form/ChoiceField';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** As issuers write days: "1990/01/31". */
const dayFormat = 'YYYY/MM/DD';

/** In years. */
const longestLife = 100;

interface Props {
  label: string;
  value?: string;
  onChange: (day: string) => void;
  /** Later days can't be chosen. */
  maximumDate: Date;
  error?: string;
}

export const DateFormField = ({ label, value, onChange, maximumDate, error }: Props) => {
  const { year_day } = useDateFormatter();
  const chosen = value ? dayjs(value) : undefined;
  const choose = () =>
    showDayChoice({
      title: label,
      chosen: chosen?.toDate(),
      first: dayjs(maximumDate).subtract(longestLife, 'year').toDate(),
      last: maximumDate,
      onChoose: (day) => onChange(dayjs(day).format(dayFormat)),
    });
  return (
    <ChoiceField label={label} value={chosen && year_day(chosen.valueOf())} error={error} onPress={choose} />
  );
};
