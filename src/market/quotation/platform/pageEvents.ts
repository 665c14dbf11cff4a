import { defer, fromEvent, map, merge, NEVER, type Observable } from 'rxjs';

/** Tells when a browser loses its network and when it has it again; phones keep silent here. */
export const onLineSubject: Observable<{ isOnline: boolean }> = defer(() =>
  'addEventListener' in globalThis
    ? merge(fromEvent(globalThis, 'online'), fromEvent(globalThis, 'offline')).pipe(
        map(({ type }) => ({ isOnline: type === 'online' })),
      )
    : NEVER,
);
