import { useRef } from 'react';
import { useEffectOnce } from '@/component/hooks/timing';

interface Session {
  cancel: () => void;
}

/** The one session of a page, which ends when the page goes or begins another one. */
export const useSession = () => {
  const current = useRef<Session>(undefined);
  useEffectOnce(() => () => current.current?.cancel());
  return (next: Session) => {
    current.current?.cancel();
    current.current = next;
  };
};
