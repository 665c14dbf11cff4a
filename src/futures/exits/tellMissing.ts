import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import { type End, tellEnd } from '@/change/tellEnd';
import { tellUntilRead } from '@/component/alert/tellUntilRead';
import { wasOrderGone } from '@/order/submit/orderGone';
import { type Exit, isSet } from './exit';

const missing = {
  tp: { refused: 'tpsl_tp_not_set', unknown: 'tpsl_tp_unknown' },
  sl: { refused: 'tpsl_sl_not_set', unknown: 'tpsl_sl_unknown' },
  track: { refused: 'tpsl_track_not_set', unknown: 'change_unknown' },
} as const;

/**
 * Names what is missing, in one message that stays until it is read: who misses it takes the position for guarded. `id` is
 * that of what stands without it.
 */
export const tellMissing = (
  exits: readonly { mode: keyof typeof missing }[],
  ends: readonly End[],
  id = '',
) => {
  const lines = exits.flatMap(({ mode }, i) => {
    const end = ends[i];
    if (end?.end !== 'refused' && end?.end !== 'unknown') return [];
    const reason = end.end === 'refused' && ErrorManager.localizeError(end.error).message;
    return [[$st(missing[mode][end.end]), reason].filter(Boolean).join(': ')];
  });
  const modes = exits.map(({ mode }) => mode).join();
  if (lines.length) tellUntilRead(lines.join('\n'), `missing ${modes} of ${id}`);
};

/** Tells how a change of exits that went out together has ended. */
export const tellExits =
  (exits: readonly Exit[], id: string, accepted: string) =>
  (end: End): void => {
    const set = exits.filter(isSet);
    const isMissing = end.end === 'refused' || end.end === 'unknown';
    // What is gone is asked for anew with the next tap, and what was to be taken away is not missing.
    if (!isMissing || !set.length || wasOrderGone(end)) return tellEnd(accepted)(end);
    tellMissing(
      set,
      set.map(() => end),
      id,
    );
  };
