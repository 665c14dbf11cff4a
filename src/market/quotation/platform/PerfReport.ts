import { Report } from '@/network/report/Report';

interface Point {
  name: string;
  params?: Record<string, string>;
}

const reached = new Set<string>();

/** A point on the way from the app's start to its first prices. Only the first time counts. */
export const PerfReport = ({ name, params = {} }: Point) => {
  if (reached.has(name)) return;
  reached.add(name);
  Report.perfReport({
    type: 'ticker',
    points: [{ name, elapsedTime: Math.round(performance.now()) }],
    tags: Object.entries(params).map(([key, value]) => ({ key, value })),
  });
};
