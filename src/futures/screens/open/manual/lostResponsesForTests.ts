import { concatMap, throwError } from 'rxjs';
import { onTestFinished, vi } from 'vitest';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import { exitsFollowUp } from '@/futures/exits/exitsFollowUp';
import * as requests from '@/futures/requests';

export const noResponse = throwError(() => ({ isUnknown: true }));

/** The server accepts the next order, but its response is lost. */
export const loseNextResponseForTests = () => {
  const { changeFutures } = requests;
  vi.spyOn(requests, 'changeFutures').mockImplementationOnce((...request) =>
    changeFutures(...request).pipe(concatMap(() => noResponse)),
  );
};

/**
 * Starts the search for orders whose response was lost, which runs in the background of the app. Once an order is found, `handler`
 * sets its exits.
 */
export const trackLostOrdersForTests = (handler = exitsFollowUp) => {
  // The handlers of other requests aren't needed.
  const handlers = { 'futures.exits': async () => handler } as unknown as FollowUpHandlers;
  const tracking = trackRequests(handlers).subscribe();
  onTestFinished(() => tracking.unsubscribe());
};
