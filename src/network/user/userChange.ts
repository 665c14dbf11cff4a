import { Subject } from 'rxjs';

const changes = new Subject<void>();
let session = 0;

/** Changes with each user, and at each sign-out. Compare it after a response, which can belong to an earlier user. */
export const getSessionNumber = () => session;

/**
 * Emits when a user signs out, or another one signs in. Remove all data of the user then, and cancel pending requests:
 *
 *     userChange$.subscribe(() => balances.clear());
 *     Network.get<Balance[]>(request).pipe(takeUntil(userChange$)).subscribe(save);
 */
export const userChange$ = changes.asObservable();

/** Called by the account code when the tokens of the next user are available, or after a sign-out. */
export const notifyUserChange = () => {
  session += 1;
  changes.next();
};
