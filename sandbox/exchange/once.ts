import { Refusal } from '../account/Refusal';

interface Known {
  content: string;
  answer: unknown;
}

/**
 * Acts once for each id: the same request again gets the first answer, for a lost answer makes the app, or the browser by
 * itself, ask again. What was refused has not happened, and may be tried anew.
 */
export const createOnce = (ownIds: { areKnown: boolean }) => {
  const known = new Map<string, Known>();
  return <Answer>(userId: string, id: unknown, content: object, act: () => Answer): Answer => {
    if (typeof id !== 'string' || !id) throw new Refusal(-1, 'a change needs an id of its own');
    if (!ownIds.areKnown) return act();
    const key = `${userId} ${id}`;
    const { txn_id: _proof, bzdata: _device, ...rest } = content as Record<string, unknown>;
    const text = JSON.stringify(rest);
    const first = known.get(key);
    if (!first) {
      const answer = act();
      known.set(key, { content: text, answer });
      return answer;
    }
    if (first.content !== text) throw new Refusal(-1, 'this id belongs to another change');
    return first.answer as Answer;
  };
};
