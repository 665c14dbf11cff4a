import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { DateUtils } from '@/network/date/DateUtils';

/** Tells the user that a change came too late: the next term has started, and locks the money until `end` (milliseconds). */
export const reportNewTerm = (end: number) =>
  toast($st('earn_term_begun', { date: DateUtils.dateFormatter(end, 'YEAR_MINUTE') }), 6000);
