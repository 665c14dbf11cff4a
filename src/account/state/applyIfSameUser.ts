import { type Observable, takeUntil } from 'rxjs';
import { userChange$ } from '@/network/user/userChange';

/** Passes on a response about the signed-in user, unless the user has changed meanwhile. Ignores errors. */
export const applyIfSameUser = <T>(request: Observable<T>, apply: (value: T) => void) => {
  request.pipe(takeUntil(userChange$)).subscribe({ next: apply, error: () => {} });
};
