import { $st as translate, type Translate } from '@/base/texts/translate';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';

export interface DateChoice {
  /** Number of days. Undefined for all. */
  days?: number;
  /** Start of the period in milliseconds. Fixed when it is selected, so that the pages of a list match. */
  startTime?: number;
}

/** Lengths of the selectable periods in days. */
const periodLengths = [7, 30, 90, 365];

export const dateRangeName = (st: Translate, days?: number) =>
  days === undefined ? st('journal_date_all') : st('journal_date_days', { days });

/** Lets the user select the period of a list. */
export const chooseDate = ({ days }: DateChoice, onChange: (choice: DateChoice) => void) =>
  showChoice({
    title: translate('fund_details_date'),
    items: [undefined, ...periodLengths].map((count) => ({
      id: String(count ?? ''),
      title: dateRangeName(translate, count),
    })),
    chosen: String(days ?? ''),
    onChoose: (id) => onChange(id ? { days: Number(id), startTime: now() - Number(id) * day } : {}),
  });
