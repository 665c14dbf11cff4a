import { useState } from 'react';
import { catchError, EMPTY, map, of, startWith } from 'rxjs';
import { AccountService } from '../client/AccountService';
import { useAccountInfoUserId } from '../state/accountHooks';
import { useAnswer } from './useAnswer';

interface Answer {
  /** As the server sends it; nothing until it is known. */
  passkeyList?: unknown[];
  /** The last question got no answer. What was known stays. */
  hasFailed?: boolean;
}

const load = (known?: Answer) =>
  AccountService.getPasskeyList().pipe(
    map(({ list }): Answer => ({ passkeyList: list })),
    catchError(() => of({ ...known, hasFailed: true })),
    startWith({ passkeyList: known?.passkeyList }),
  );

/** The passkeys and biometric keys of the signed-in account, as the server lists them; asked for whenever the flag turns on. */
export const usePasskeyList = (isActive = true) => {
  const [requestedAt, setRequestedAt] = useState(0);
  const userId = useAccountInfoUserId();
  const answer = useAnswer<Answer>(
    (known) => (userId && isActive ? load(known) : EMPTY),
    userId,
    `${requestedAt} ${isActive}`,
  );
  return { ...answer, refresh: () => setRequestedAt(Date.now()) };
};
