import { useState } from 'react';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { operationLockKey } from '@/onchain/operations/operationKinds';

/**
 * Whether an earlier swap with the same values has had no response (`isUnanswered`). It may have succeeded, and used up the approval.
 * So the user can retry it without a new approval: the retry first searches for the earlier swap.
 */
export const useUnansweredSwap = (dedupeKey: unknown) => {
  const currentSwap = String(dedupeKey);
  const [rejectedSwap, setRejectedSwap] = useState<string>();
  const isResponseMissing = useUnanswered(operationLockKey, dedupeKey);
  // A retry is only rejected after it has found no earlier swap. So the user needs an approval again.
  const isRetryRejected = rejectedSwap === currentSwap;
  return {
    isUnanswered: isResponseMissing && !isRetryRejected,
    /** Call this after each swap. It updates `isUnanswered`. */
    handleOutcome: ({ status }: ChangeOutcome) => {
      if (status === 'rejected') setRejectedSwap(currentSwap);
      // The response to this swap is missing, too, so it can be retried.
      else if (status === 'unknown') setRejectedSwap(undefined);
    },
  };
};
