import { useRef } from 'react';
import { useEffectOnce } from '@/component/hooks/timing';

interface Session {
  cancel: () => void;
}

/** Holds the current session of a page. Cancels it when another one starts or the page is closed. */
export const useSession = () => {
  const current = useRef<Session>(undefined);
  useEffectOnce(() => () => current.current?.cancel());
  return (newSession: Session) => {
    current.current?.cancel();
    current.current = newSession;
  };
};
