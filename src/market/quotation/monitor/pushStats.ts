/** How regularly a stream has delivered, in milliseconds. */
export interface PushStats {
  name: string;
  avgPushInterval: number;
  avgWSInterval: number;
  maxPushInterval: number;
  maxWSInterval: number;
  timeoutCount: number;
  unchangedPushCount: number;
  timeToFirstData: number;
  p90PushInterval: number;
  p90WSInterval: number;
  p99PushInterval: number;
  p99WSInterval: number;
  maxOffLineTime: number;
}

export const averageOf = (gaps: readonly number[]): number =>
  Math.floor(gaps.reduce((sum, gap) => sum + gap, 0) / gaps.length);

/** The gap that a share of all gaps does not exceed. */
export const percentileOf = (gaps: readonly number[], share: number): number =>
  gaps.toSorted((a, b) => a - b)[Math.ceil(share * gaps.length) - 1] ?? 0;
