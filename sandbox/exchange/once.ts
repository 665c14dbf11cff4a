// Simulates how servers recognize repeated requests.

import { RejectedRequestError } from '../account/RejectedRequestError';

interface StoredResponse {
  content: string;
  response: unknown;
}

/**
 * Runs a change once for each request id: a repeated request receives the stored response. Apps and browsers repeat requests
 * after a lost response. Rejected requests are not stored, so that they can be retried. If `areKnown` is false, the sandbox
 * simulates servers that ignore these ids, and every request is executed.
 */
export const createOnce = (clientIds: { areKnown: boolean }) => {
  const responses = new Map<string, StoredResponse>();
  return <Result>(userId: string, id: unknown, content: object, act: () => Result): Result => {
    if (typeof id !== 'string' || !id) throw new RejectedRequestError(-1, 'a change needs an id of its own');
    if (!clientIds.areKnown) return act();
    const key = `${userId} ${id}`;
    // Verification and device data can differ when the same change is sent again.
    const { txn_id: _proof, bzdata: _device, ...requestContent } = content as Record<string, unknown>;
    const contentText = JSON.stringify(requestContent);
    const stored = responses.get(key);
    if (!stored) {
      const response = act();
      responses.set(key, { content: contentText, response });
      return response;
    }
    if (stored.content !== contentText)
      throw new RejectedRequestError(-1, 'this id belongs to another change');
    return stored.response as Result;
  };
};
