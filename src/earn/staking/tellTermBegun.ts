import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { DateUtils } from '@/network/date/DateUtils';

/** Another term has begun, and locks the money until then. */
export const tellTermBegun = (end: number) =>
  toast($st('earn_term_begun', { date: DateUtils.dateFormatter(end, 'YEAR_MINUTE') }), 6000);
