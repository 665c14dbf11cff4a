import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { type SpanStyle, spanText } from './spanText';
import { $st } from './translate';

interface RunningTimeOptions extends SpanStyle {
  isRunning: boolean;
  /** Running, but its trigger price has not been reached. */
  isWaiting?: boolean;
  /** Milliseconds. Can be in the future. */
  startTime: number;
  /** Milliseconds, for closed bots. */
  endTime?: number;
  label?: string;
}

/**
 * Running time of a bot: "Running for 1 d 3 h 20 min", or "Running for --" if the start or end time is unknown. Returns another
 * text while the bot waits for its trigger price or start time.
 */
export const getOrderLastingTimeShortVersion = (options: RunningTimeOptions): string => {
  const { isRunning, isWaiting, startTime, endTime = Number.NaN, label = $st('lasting') } = options;
  // The clocks of device and server differ slightly, so a new bot can seem to start in the future.
  const isEarly = startTime - now() >= minute;
  if (isRunning && (isWaiting || isEarly)) return $st('grid_order_isnot_running');
  const time = Math.max(0, (isRunning ? now() : endTime) - startTime);
  return `${label} ${spanText(time, options)}`;
};
