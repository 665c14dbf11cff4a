import { useState } from 'react';
import type { Approval } from '@/card/terms';
import { useInterval } from '@/component/hooks/timing';
import { toNumberOrZero } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { shortCountdown } from '@/network/date/countdownText';

const shortTime = 60 * second;

/** Time left to approve a payment. */
export const useApprovalCountdown = ({ status, create_at, expire_at }: Approval) => {
  const [time, setTime] = useState(now);
  const isPending = status === 'PENDING';
  useInterval(() => setTime(now()), isPending && expire_at > time ? second : undefined, { immediate: true });
  // `NaN` if the server omits the end. The shop then decides how long the payment can be approved.
  const timeLeft = expire_at - time;
  return {
    /** Whether the payment can still be approved. */
    isOpen: isPending && (Number.isNaN(timeLeft) || timeLeft > 0),
    /** "04:32". Undefined if the end is unknown. */
    text: timeLeft > 0 ? shortCountdown(timeLeft) : undefined,
    /** Fraction of the time that is left, from 1 to 0. */
    share: toNumberOrZero(Math.min(1, Math.max(0, timeLeft / (expire_at - create_at)))),
    isShort: timeLeft < shortTime,
  };
};
