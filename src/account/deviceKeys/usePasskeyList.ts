import { useState } from 'react';
import { EMPTY, map } from 'rxjs';
import { AccountService } from '../client/AccountService';
import { useAccountInfoUserId } from '../state/accountHooks';
import { useAnswer } from './useAnswer';

const load = () => AccountService.getPasskeyList().pipe(map(({ list }) => list));

/** The passkeys and biometric keys of the signed-in account, as the server lists them. */
export const usePasskeyList = () => {
  const [requestedAt, setRequestedAt] = useState(0);
  const userId = useAccountInfoUserId();
  const passkeyList = useAnswer(() => (userId ? load() : EMPTY), userId, requestedAt);
  return { passkeyList, refresh: () => setRequestedAt(Date.now()) };
};
