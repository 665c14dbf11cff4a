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
  startTrace: (key: string) => {
    if (!key) Log.e('PerfReportTool:startTrace:key is empty');
    else if (running.has(key)) Log.e('PerfReportTool:startTrace:trace already exists');
    else running.set(key, { start: Date.now(), attributes: { device_id: Constants.deviceId } });
  },
  putAttribute: (key: string, name: string, value: string) => {
    const trace = running.get(key);
    if (trace) trace.attributes[name] = value;
  },
  /** Reports the duration in milliseconds. */
  stopTrace: (key: string, status?: string) => {
    if (!key) Log.e('PerfReportTool:stopTrace:key is empty');
    if (status) PerfReportTool.putAttribute(key, 'status', status);
    const trace = running.get(key);
    if (!trace) return;
    running.delete(key);
    collect({ kind: 'trace', name: key, data: { ...trace.attributes, duration: Date.now() - trace.start } });
  },
};
