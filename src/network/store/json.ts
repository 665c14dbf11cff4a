/** The value that a stored text holds; nothing for an empty or a damaged one. */
export const parseStored = <T>(text: string | undefined): T | undefined => {
  if (!text) return undefined;
  try {
    return JSON.parse(text) as T;
  } catch {
    return undefined;
  }
};
