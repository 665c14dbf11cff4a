import { parseStored } from '@/network/store/json';

/** JSON functions that return a default value instead of throwing. */
export const SafeJSON = {
  parse: <T>(text: string | null | undefined, defaultValue: T): T =>
    parseStored<T>(text ?? undefined) ?? defaultValue,
  stringify: (value: unknown, defaultValue = ''): string => {
    try {
      return JSON.stringify(value) ?? defaultValue;
    } catch {
      return defaultValue;
    }
  },
};
