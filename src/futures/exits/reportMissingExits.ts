import { ErrorManager } from '@/base/error/ErrorManager';
import { $st } from '@/base/texts/translate';
import { ChangedInOtherTabError } from '@/change/changeLock';
import { OutdatedError } from '@/change/checks';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { wasOrderGone } from '@/order/submit/orderGoneError';
import { type Exit, isExitSet } from './exit';

// Exits close a position: take-profits, stop-losses and trailing stops. If one could not be set, the position is less protected
// than the user expects. This is shown until they have read it, as a toast is easily missed.

/** `kept`: the new exit was not set, and an existing one stays. */
const missingTexts = {
  tp: { rejected: 'tpsl_tp_not_set', unknown: 'tpsl_tp_unknown', kept: 'tpsl_tp_kept' },
  sl: { rejected: 'tpsl_sl_not_set', unknown: 'tpsl_sl_unknown', kept: 'tpsl_sl_kept' },
  trailingStop: { rejected: 'tpsl_track_not_set', unknown: 'change_unknown', kept: 'tpsl_track_kept' },
} as const;
/** For exits with several parts, of which some were set. */
const partlySetTexts = { tp: 'tpsl_tp_partly', sl: 'tpsl_sl_partly' } as const;

export interface MissingExit {
  mode: keyof typeof missingTexts;
  /** The user wanted to change an existing exit, which is still active. */
  isChange?: boolean;
  /** Another part of it was set. An exit has one part for each order that opens the position. */
  isPartlySet?: boolean;
  /** Not sent, as another exit of this mode was set in the meantime, for example on another device. That one stays. */
  hasOtherExit?: boolean;
}

/** Describes what has happened to the exit. `reportMissingExits` appends the message of the error. */
const textOf = (
  { mode, isChange, isPartlySet, hasOtherExit }: MissingExit,
  outcome: ChangeOutcome & { status: 'rejected' | 'unknown' },
) => {
  if (outcome.status === 'unknown') return $st(isChange ? 'change_unknown' : missingTexts[mode].unknown);
  // Must come before the next check, as the error is an `OutdatedError` then, too.
  if (hasOtherExit) return $st(missingTexts[mode].kept);
  // Another device or tab may have set an exit or cancelled the existing one, so it is unknown which one the position has. The
  // notice then only contains the message of the error.
  if (outcome.error instanceof OutdatedError || outcome.error instanceof ChangedInOtherTabError)
    return undefined;
  if (isPartlySet && mode !== 'trailingStop') return $st(partlySetTexts[mode]);
  return $st(missingTexts[mode][isChange ? 'kept' : 'rejected']);
};

/**
 * Shows one notice with all exits that are not set, until the user has read it. `outcomes`: one per exit, in the same order.
 * `id`: the position or order that lacks the exits. `retry` sets them again.
 */
export const reportMissingExits = (
  exits: readonly MissingExit[],
  outcomes: readonly ChangeOutcome[],
  id = '',
  retry?: () => void,
) => {
  const lines = exits.flatMap((exit, i) => {
    const outcome = outcomes[i];
    if (outcome?.status !== 'rejected' && outcome?.status !== 'unknown') return [];
    // Reported once its result is found.
    if (outcome.status === 'unknown' && outcome.isReportedLater) return [];
    const reason = outcome.status === 'rejected' && ErrorManager.localizeError(outcome.error).message;
    return [[textOf(exit, outcome), reason].filter(Boolean).join(': ')];
  });
  const modes = exits.map(({ mode }) => mode).join();
  if (lines.length)
    showPersistentNotice(
      {
        content: [...new Set(lines)].join('\n'),
        ...(retry && { next: { text: $st('common_try_again'), open: retry } }),
      },
      // A later notice with the same key replaces this one.
      `missing ${modes} of ${id}`,
    );
};

const replacesExisting = ({ mode, id }: Exit, previousExits: readonly Exit[]) =>
  previousExits.some((previous) => isExitSet(previous) && previous.mode === mode && previous.id === id);

/**
 * Returns a callback for exits that were set in one request, and therefore share its outcome. `previousExits`: the exits set
 * before. `successText`: toast if the request is accepted.
 */
export const reportExitsOutcome =
  (exits: readonly Exit[], previousExits: readonly Exit[], id: string, successText: string) =>
  (outcome: ChangeOutcome): void => {
    const requestedExits = exits.filter(isExitSet);
    const isMissing = outcome.status === 'rejected' || outcome.status === 'unknown';
    // A toast is enough if no exit is missing, or if the order or its exit has ended in the meantime.
    if (!isMissing || !requestedExits.length || wasOrderGone(outcome))
      return reportOutcome(successText)(outcome);
    reportMissingExits(
      requestedExits.map((exit) => ({ mode: exit.mode, isChange: replacesExisting(exit, previousExits) })),
      requestedExits.map(() => outcome),
      id,
    );
  };
