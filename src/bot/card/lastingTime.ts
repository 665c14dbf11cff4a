import { type SpanStyle, spanText } from '@/base/texts/spanText';
import { $st } from '@/base/texts/translate';
import { now } from '@/network/clock/now';

interface Life extends SpanStyle {
  isRunning: boolean;
  /** It runs, but its trigger price has not come yet. */
  isWaiting?: boolean;
  /** Milliseconds. */
  startTime: number;
  /** Of a bot that has ended. */
  endTime?: number;
  label?: string;
}

/** How long a bot has been running, or ran: "Running for 1 d 3 h 20 min"; "--" where its beginning or its end isn't told. */
export const getOrderLastingTimeShortVersion = (life: Life): string => {
  const { isRunning, isWaiting, startTime, endTime = Number.NaN, label = $st('lasting') } = life;
  if (isRunning && isWaiting) return $st('grid_order_isnot_running');
  const time = Math.max(0, (isRunning ? now() : endTime) - startTime);
  return `${label} ${spanText(time, life)}`;
};
