import { collect } from './collector';

interface Tag {
  key: string;
  value: unknown;
}

/** `params` and `tags` are sent alike, as fields of one record. */
interface Span {
  op?: string;
  type: string;
  params?: { name: string; value: unknown }[];
  tags?: Tag[];
}

interface PerfSpan {
  type: string;
  /** `elapsedTime`: milliseconds since the start of the app. */
  points: { name: string; elapsedTime: number }[];
  tags?: Tag[];
}

/** Custom measurements, sent with the crash reports. */
export const Report = {
  customReport: ({ op = 'CustomReport', type, params = [], tags = [] }: Span) =>
    collect({
      kind: 'span',
      name: type,
      data: {
        op,
        ...Object.fromEntries(params.map(({ name, value }) => [name, value])),
        ...Object.fromEntries(tags.map(({ key, value }) => [key, value])),
      },
    }),
  perfReport: ({ type, points, tags }: PerfSpan) =>
    Report.customReport({
      op: 'Perf',
      type,
      params: points.map(({ name, elapsedTime }) => ({ name, value: elapsedTime })),
      tags,
    }),
};
