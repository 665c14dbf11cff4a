import { isRecord } from '@/network/values';

/** Tells whether the place of a problem can be seen now. */
type Look = () => Promise<boolean>;

const places = new Map<string, Look>();

/** For what is wrong with a field, and stands there. Gives the way to take it back. */
export const addProblem = (text: string, canBeSeen: Look) => {
  places.set(text, canBeSeen);
  return () => {
    if (places.get(text) === canBeSeen) places.delete(text);
  };
};

/** Whether the user can read at its field what is wrong: a toast would only cover it. */
export const isRead = async (error: unknown): Promise<boolean> => {
  const canBeSeen = isRecord(error) ? places.get(String(error.message)) : undefined;
  return canBeSeen !== undefined && (await canBeSeen());
};
