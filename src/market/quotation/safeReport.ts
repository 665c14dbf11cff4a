import { getTradeDependencyInstance } from '@/network/dependency/holder';

const lastTimes = new Map<string, number>();

/** Reports an analytics event, at most once per name and `interval` (milliseconds; 0 for no limit). Never throws. */
export const safeReport = (name: string, data: Record<string, unknown>, interval = 5000) => {
  try {
    const now = Date.now();
    if (interval !== 0) {
      // `Math.abs` prevents a long pause after the device's clock was set back.
      if (Math.abs(now - (lastTimes.get(name) ?? Number.NEGATIVE_INFINITY)) < interval) return;
      lastTimes.set(name, now);
    }
    getTradeDependencyInstance().report(name, data);
  } catch {
    // Ignored: losing an event is harmless.
  }
};
