import { type End, tellEnd } from '@/change/tellEnd';
import type { Done } from '@/component/banner/tellDone';
import { showErrorToast } from '@/component/toast/toast';
import { type EarnAction, earnErrorText, meantBy } from './earnErrors';

/** Tells how money of a product has moved, or why not. */
export const tellEarn =
  (action: EarnAction, accepted: string | Done) =>
  (end: End): void => {
    if (end.end !== 'refused') return tellEnd(accepted)(end);
    const error = meantBy(end.error, action);
    showErrorToast(error, earnErrorText(error, action));
  };
