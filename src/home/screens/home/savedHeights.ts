import { LocalStorage } from '@/base/store/LocalStorage';
import { currentValueOf } from '@/network/store/currentValueOf';
import { isRecord } from '@/network/values';

/** Heights of the sections, by key. */
export type Heights = Readonly<Record<string, number>>;

const key = 'home_section_heights';

/** Heights of the last visit. They reserve space, so that nothing moves while the sections load. */
export const readHeights = (): Heights => {
  try {
    const stored: unknown = JSON.parse(currentValueOf(LocalStorage.get(key)) ?? '{}');
    if (!isRecord(stored)) return {};
    return Object.fromEntries(
      Object.entries(stored).flatMap(([name, height]) =>
        typeof height === 'number' ? [[name, height]] : [],
      ),
    );
  } catch {
    return {};
  }
};

export const saveHeights = (heights: Heights) => {
  if (Object.keys(heights).length) LocalStorage.set(key, JSON.stringify({ ...readHeights(), ...heights }));
};
