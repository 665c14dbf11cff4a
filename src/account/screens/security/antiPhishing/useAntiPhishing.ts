import { type Dispatch, type SetStateAction, useEffect, useState } from 'react';
import { AccountService } from '../../../client/AccountService';

interface State {
  /** As the server sends it. */
  data?: unknown;
  loading: boolean;
}

const load = (setState: Dispatch<SetStateAction<State>>) => {
  setState(({ data }) => ({ data, loading: true }));
  const asking = AccountService.getAntiPhishing().subscribe({
    next: ({ data }) => setState({ data, loading: false }),
    error: () => setState({ loading: false }),
  });
  return () => asking.unsubscribe();
};

/** The word by which the user knows true mail of the exchange, read whenever the flag turns on. */
export const useAntiPhishing = (enabled = true): State => {
  const [state, setState] = useState<State>({ loading: true });
  useEffect(() => (enabled ? load(setState) : undefined), [enabled]);
  return state;
};
