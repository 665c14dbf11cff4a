import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { DateUtils } from '@/network/date/DateUtils';

/** Reports that another term has started, and until when it locks the money. */
export const reportNewTerm = (end: number) =>
  toast($st('earn_term_begun', { date: DateUtils.dateFormatter(end, 'YEAR_MINUTE') }), 6000);
