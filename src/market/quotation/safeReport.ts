import { getTradeDependencyInstance } from '@/network/dependency/holder';

const lastTimes = new Map<string, number>();

/** An analytics event, at most once in an interval for each name. It never breaks its caller. */
export const safeReport = (name: string, data: Record<string, unknown>, interval = 5000) => {
  try {
    const now = Date.now();
    if (interval !== 0) {
      if (Math.abs(now - (lastTimes.get(name) ?? Number.NEGATIVE_INFINITY)) < interval) return;
      lastTimes.set(name, now);
    }
    getTradeDependencyInstance().report(name, data);
  } catch {
    // An event is lost, and nothing else.
  }
};
