import { $st } from '@/base/texts/translate';
import { type End, tellEnd } from '@/change/tellEnd';
import type { Done } from '@/component/banner/tellDone';
import { toast } from '@/component/toast/toast';
import { codeOf } from '@/network/request/codeOf';

/** Tells how moving margin has ended. What a position can't spare is no lack of money that a deposit would help. */
export const tellMoved =
  (isAdding: boolean, record: Done['next']) =>
  (end: End): void => {
    const isNeeded = !isAdding && end.end === 'refused' && codeOf(end.error) === '-2010';
    if (isNeeded) toast($st('margin_refused_out'), 4000);
    else tellEnd($st('margin_done'), record)(end);
  };
