import { useState } from 'react';
import type { Approval } from '@/card/terms';
import { useInterval } from '@/component/hooks/timing';
import { numberOf } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { shortCountdown } from '@/network/date/countdownText';

const hurry = 60 * second;

/** How long a shop still waits for the user's word. */
export const useTimeToAnswer = ({ status, create_at, expire_at }: Approval) => {
  const [time, setTime] = useState(now);
  const isPending = status === 'PENDING';
  useInterval(() => setTime(now()), isPending && expire_at > time ? second : undefined, { immediate: true });
  const left = expire_at - time;
  return {
    /** Where nobody has said how long, the shop itself knows. */
    isOpen: isPending && !(left <= 0),
    /** "04:32"; nothing where it isn't known. */
    text: left > 0 ? shortCountdown(left) : undefined,
    /** From 1 down to 0. */
    share: numberOf(Math.min(1, Math.max(0, left / (expire_at - create_at)))),
    isShort: left < hurry,
  };
};
