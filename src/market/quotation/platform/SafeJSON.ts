/** JSON that gives a default where it would throw. */
export const SafeJSON = {
  parse: <T>(text: string | null | undefined, defaultValue: T): T => {
    try {
      return text ? (JSON.parse(text) as T) : defaultValue;
    } catch {
      return defaultValue;
    }
  },
  stringify: (value: unknown, defaultValue = ''): string => {
    try {
      return JSON.stringify(value) ?? defaultValue;
    } catch {
      return defaultValue;
    }
  },
};
