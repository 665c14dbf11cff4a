import { defer, distinctUntilChanged, share, skip } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

/** Each time the user signs out or another one signs in. */
export const userLeaves$ = defer(() => getTradeDependencyInstance().registerUserId()).pipe(
  distinctUntilChanged(),
  skip(1),
  share(),
);
