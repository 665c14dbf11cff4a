import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import { isRecord } from '@/network/values';

/** How high each section is, by its key. */
export type Heights = Readonly<Record<string, number>>;

const key = 'home_section_heights';

/** What the sections took when the page was last seen: with that much kept free, nothing moves while they arrive. */
export const readHeights = (): Heights => {
  try {
    const kept: unknown = JSON.parse(currentValueOf(LocalStorage.get(key)) ?? '{}');
    if (!isRecord(kept)) return {};
    return Object.fromEntries(
      Object.entries(kept).flatMap(([name, height]) => (typeof height === 'number' ? [[name, height]] : [])),
    );
  } catch {
    return {};
  }
};

export const keepHeights = (heights: Heights) => {
  if (Object.keys(heights).length) LocalStorage.set(key, JSON.stringify({ ...readHeights(), ...heights }));
};
