import { useRef } from 'react';
import { useEffectOnce } from '@/component/hooks/timing';

/** A process of several steps, such as a verification. */
interface Session {
  cancel: () => void;
}

/** Returns a function that registers a page's new session. The last one is cancelled by a new one, or when the page is closed. */
export const useSession = () => {
  const current = useRef<Session>(undefined);
  useEffectOnce(() => () => current.current?.cancel());
  return (newSession: Session) => {
    current.current?.cancel();
    current.current = newSession;
  };
};
