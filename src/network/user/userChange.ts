import { Subject } from 'rxjs';

const changes = new Subject<void>();
let turn = 0;

/** Another number for each user. */
export const getSessionNumber = () => turn;

/**
 * Tells each time a user signs out or another one signs in. Whoever keeps something of a user drops it then, and stops
 * waiting for what would still arrive for the earlier one:
 *
 *     userChange$.subscribe(() => balances.clear());
 *     Network.get<Balance[]>(request).pipe(takeUntil(userChange$)).subscribe(keep);
 */
export const userChange$ = changes.asObservable();

/** Called by the account alone, once it lends the tokens of the next user, or none. */
export const notifyUserChange = () => {
  turn += 1;
  changes.next();
};
