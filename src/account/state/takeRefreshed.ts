import { type Observable, takeUntil } from 'rxjs';
import { userChange$ } from '@/network/user/userChange';

/** Takes what was asked for the signed-in user, unless somebody else is signed in by then. A failure leaves what was known. */
export const takeRefreshed = <T>(request: Observable<T>, take: (value: T) => void) => {
  request.pipe(takeUntil(userChange$)).subscribe({ next: take, error: () => {} });
};
