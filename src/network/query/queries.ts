import { type Answered, client, keyOf, optionsOf, type Question } from './cache';

/** The answers that views share, for whoever is no view. A key stands for all that begin with it. */
export const queries = {
  /** The answer, from the cache while it is fresh. */
  fetch: async <Answer>(question: Question<Answer>): Promise<Answer> =>
    (await client.fetchQuery(optionsOf(question))).answer,
  /** What is known, without asking. */
  read: <Answer>({ key }: Question<Answer>): Answer | undefined =>
    client.getQueryData<Answered<Answer>>(keyOf(key))?.answer,
  /** After a change: asks again what is shown now, and all else when it is next wanted. */
  refresh: (key: Question<unknown>['key']) => client.invalidateQueries({ queryKey: keyOf(key) }),
  /** Forgets the answers; what is shown now starts anew. */
  drop: (key: Question<unknown>['key']) => client.resetQueries({ queryKey: keyOf(key) }),
};
