import { RejectedRequestError } from '../account/RejectedRequestError';

interface Known {
  content: string;
  answer: unknown;
}

/**
 * Runs a change once for each request id: a repeated request receives the stored response. Apps and browsers repeat requests
 * after a lost response. Rejected requests are not stored, so that they can be retried.
 */
export const createOnce = (ownIds: { areKnown: boolean }) => {
  const responses = new Map<string, Known>();
  return <Answer>(userId: string, id: unknown, content: object, act: () => Answer): Answer => {
    if (typeof id !== 'string' || !id) throw new RejectedRequestError(-1, 'a change needs an id of its own');
    if (!ownIds.areKnown) return act();
    const key = `${userId} ${id}`;
    const { txn_id: _proof, bzdata: _device, ...rest } = content as Record<string, unknown>;
    const text = JSON.stringify(rest);
    const earlier = responses.get(key);
    if (!earlier) {
      const answer = act();
      responses.set(key, { content: text, answer });
      return answer;
    }
    if (earlier.content !== text) throw new RejectedRequestError(-1, 'this id belongs to another change');
    return earlier.answer as Answer;
  };
};
