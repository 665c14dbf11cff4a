import { $st } from '@/base/texts/translate';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import type { SuccessMessage } from '@/component/banner/showSuccessBanner';
import { toast } from '@/component/toast/toast';
import { codeOf } from '@/network/request/codeOf';

/** Tells how moving margin has ended. What a position can't spare is no lack of money that a deposit would help. */
export const reportMarginOutcome =
  (isAdding: boolean, record: SuccessMessage['next']) =>
  (end: ChangeOutcome): void => {
    const isNeeded = !isAdding && end.end === 'refused' && codeOf(end.error) === '-2010';
    if (isNeeded) toast($st('margin_refused_out'), 4000);
    else reportOutcome($st('margin_done'), record)(end);
  };
