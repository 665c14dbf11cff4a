import { Log } from '@/network/log/Log';
import { Constants } from '@/platform/build/constants';
import { collect } from './collector';

interface Trace {
  start: number;
  attributes: Record<string, string>;
}

const running = new Map<string, Trace>();

/** Measures durations on users' phones. Only one trace per name runs at a time. */
export const PerfReportTool = {
  startTrace: (traceName: string) => {
    if (!traceName) Log.e('PerfReportTool:startTrace:key is empty');
    else if (running.has(traceName)) Log.e('PerfReportTool:startTrace:trace already exists');
    else running.set(traceName, { start: Date.now(), attributes: { device_id: Constants.deviceId } });
  },
  putAttribute: (traceName: string, name: string, value: string) => {
    const trace = running.get(traceName);
    if (trace) trace.attributes[name] = value;
  },
  /** Reports the duration in milliseconds. Does nothing if no such trace is running, so it can be called again. */
  stopTrace: (traceName: string, status?: string) => {
    if (!traceName) Log.e('PerfReportTool:stopTrace:key is empty');
    if (status) PerfReportTool.putAttribute(traceName, 'status', status);
    const trace = running.get(traceName);
    if (!trace) return;
    running.delete(traceName);
    collect({
      kind: 'trace',
      name: traceName,
      data: { ...trace.attributes, duration: Date.now() - trace.start },
    });
  },
};
