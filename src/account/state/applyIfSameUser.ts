import { type Observable, takeUntil } from 'rxjs';
import { userChange$ } from '@/network/user/userChange';

/** Passes on a response about the signed-in user, unless the user has changed meanwhile. Ignores errors. */
export const applyIfSameUser = <T>(request: Observable<T>, take: (value: T) => void) => {
  request.pipe(takeUntil(userChange$)).subscribe({ next: take, error: () => {} });
};
