import { parseStored } from '@/network/store/json';

/** JSON that gives a default where it would throw. */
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
