// Simulates the checks of new texts.

import { randomUUID } from 'node:crypto';
import { RejectedRequestError } from '../account/RejectedRequestError';
import { idempotent, type RequestContext } from '../exchange/services/authenticatedRoute';
import { communityOf } from './community';

/**
 * Calls `write` once for all requests with the same client id, and each time for requests without one. Rejects a client id that
 * was used for another `action`.
 */
export const writeOnce = <Result extends object>(
  context: RequestContext,
  action: string,
  write: () => Result,
) => (context.body.client_order_id === undefined ? write() : idempotent(context, { action }, write));

/** Returns the fields that posts and comments have in common. Stores nothing. */
export const createText = ({ exchange, userId }: RequestContext, content: unknown) => ({
  id: randomUUID(),
  userId,
  time: exchange.events.now(),
  content: typeof content === 'string' ? content.trimEnd() : '',
});

/** Accepts only uploaded pictures, because other hosts could track the readers. */
export const checkPictures = (context: RequestContext, urls: readonly unknown[]): string[] => {
  const uploadedUrls = new Set([...communityOf(context).pictures.values()].map(({ url }) => url));
  return urls.map((url) => {
    if (typeof url !== 'string' || !uploadedUrls.has(url))
      throw new RejectedRequestError(-1, 'pictures are uploaded first');
    return url;
  });
};
