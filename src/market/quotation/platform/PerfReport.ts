import { Report } from '@/network/report/Report';

interface Milestone {
  name: string;
  params?: Record<string, string>;
}

const reportedNames = new Set<string>();

/** Reports how long after the start of the app a point was reached. Only the first call per name counts. */
export const PerfReport = ({ name, params = {} }: Milestone) => {
  if (reportedNames.has(name)) return;
  reportedNames.add(name);
  Report.perfReport({
    type: 'ticker',
    points: [{ name, elapsedTime: Math.round(performance.now()) }],
    tags: Object.entries(params).map(([key, value]) => ({ key, value })),
  });
};
