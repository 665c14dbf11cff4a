import { useEffect, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { StaleNotice } from '@/component/list/StaleNotice';
import { TimestampManager } from '@/network/clock/TimestampManager';

/** Notice shown while requests for the server time fail. */
export const ServerUnreachableNotice = () => {
  const st = useStr();
  const [state, setState] = useState(TimestampManager.state$.value);
  useEffect(() => {
    const subscription = TimestampManager.state$.subscribe(setState);
    return () => subscription.unsubscribe();
  }, []);
  if (state !== 'failed') return null;
  // The header around it already has margins.
  return (
    <StaleNotice
      withoutMargins
      text={st('home_time_failed')}
      onRetry={TimestampManager.updateTimestampOffset}
    />
  );
};
