/** Parses a stored text. Undefined if it is empty or invalid. */
export const parseStored = <T>(text: string | undefined): T | undefined => {
  if (!text) return undefined;
  try {
    return JSON.parse(text) as T;
  } catch {
    return undefined;
  }
};
