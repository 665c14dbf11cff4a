import type { Observable } from 'rxjs';
import { accountInfo } from './accountInfo';

/**
 * Takes what was asked for the signed-in user, unless somebody else is signed in by then. A failure leaves what was
 * known.
 */
export const takeRefreshed = <T>(request: Observable<T>, take: (value: T) => void) => {
  const { userId } = accountInfo.read();
  request.subscribe({
    next: (value) => {
      if (accountInfo.read().userId === userId) take(value);
    },
    error: () => {},
  });
};
