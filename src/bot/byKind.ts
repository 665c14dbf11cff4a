import type { BotType } from './kinds/kinds';

/** Reads a table that answers for each kind of bot. There is no answer for orders by hand, and for unknown kinds. */
export const byKind = <Answer>(table: Readonly<Record<BotType, Answer>>) => {
  const answers: ReadonlyMap<unknown, Answer> = new Map(Object.entries<Answer>(table));
  return (type: unknown): Answer | undefined => answers.get(type);
};
