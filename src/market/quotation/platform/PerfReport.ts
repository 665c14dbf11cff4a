import { Report } from '@/network/report/Report';

interface Point {
  name: string;
  params?: Record<string, string>;
}

const reached = new Set<string>();

/** Reports how long after the start of the app a point was reached. Only the first call per name counts. */
export const PerfReport = ({ name, params = {} }: Point) => {
  if (reached.has(name)) return;
  reached.add(name);
  Report.perfReport({
    type: 'ticker',
    points: [{ name, elapsedTime: Math.round(performance.now()) }],
    tags: Object.entries(params).map(([key, value]) => ({ key, value })),
  });
};
