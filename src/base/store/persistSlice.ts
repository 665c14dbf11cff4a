import { distinctUntilChanged, ignoreElements, map, skip, startWith, tap } from 'rxjs';
import { runEffect, type Slice } from './store';

/** Calls `write` after each change of a slice, but not with its initial state. */
export const persistSlice = <State>(slice: Slice<State>, write: (state: State) => void) =>
  runEffect((actions) =>
    actions.pipe(
      map(slice.read),
      startWith(slice.read()),
      distinctUntilChanged(),
      skip(1),
      tap(write),
      ignoreElements(),
    ),
  );
