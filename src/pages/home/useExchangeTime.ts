import { useEffect, useState } from 'react';
import { fetchServerTime } from '@/network/serverTime';

/** How far the exchange's clock is ahead of the phone's, in milliseconds. */
type Lead = number | 'loading' | 'failed';
type ExchangeTime = { state: 'loading' | 'failed' } | { state: 'running'; time: number };

const askTime = (tell: (lead: Lead) => void) =>
  fetchServerTime().then(
    (time) => tell(time - Date.now()),
    () => tell('failed'),
  );

/** The exchange's clock, asked once and then ticking every second. */
export const useExchangeTime = () => {
  const [lead, setLead] = useState<Lead>('loading');
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    void askTime(setLead);
    const timer = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(timer);
  }, []);

  const exchangeTime: ExchangeTime =
    typeof lead === 'number' ? { state: 'running', time: now + lead } : { state: lead };
  const reload = () => {
    setLead('loading');
    void askTime(setLead);
  };
  return { exchangeTime, reload };
};
