import { defer, fromEvent, map, merge, NEVER, type Observable } from 'rxjs';

/** Emits when a browser goes online or offline. Never emits on phones. */
export const onLineSubject: Observable<{ isOnline: boolean }> = defer(() =>
  'addEventListener' in globalThis
    ? merge(fromEvent(globalThis, 'online'), fromEvent(globalThis, 'offline')).pipe(
        map(({ type }) => ({ isOnline: type === 'online' })),
      )
    : NEVER,
);
