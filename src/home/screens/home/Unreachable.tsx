/*
 * Shows a notice with a retry button while the state of the server time is `failed`. Retrying
 * doesn't hide it directly: it goes when the subscription delivers another state.
 */
import { useEffect, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { StaleNotice } from '@/component/list/StaleNotice';
import { TimestampManager } from '@/network/clock/TimestampManager';

/** Says that the exchange does not answer, for as long as it doesn't. */
export const Unreachable = () => {
  const st = useStr();
  const [state, setState] = useState(TimestampManager.state$.value);
  useEffect(() => {
    const listening = TimestampManager.state$.subscribe(setState);
    // Otherwise the subscription would outlive the component.
    return () => listening.unsubscribe();
  }, []);
  if (state !== 'failed') return null;
  return (
    <StaleNotice isInForm text={st('home_time_failed')} onRetry={TimestampManager.updateTimestampOffset} />
  );
};
