// Spare: the app monitors no stream at present. To monitor one, call `onPush` for each of its messages.

import { Subscription } from 'rxjs';
import { isWebPlatform } from '@/market/quotation/isWebPlatform';
import { QuotationSocketManagerTAG } from '@/market/quotation/jsonDeserializer';
import { getABTestConfig } from '@/market/quotation/platform/abTest';
import { onLineSubject } from '@/market/quotation/platform/pageEvents';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { ReportDest } from '@/network/dependency/reportMeasurement';
import { LogLevel } from '@/network/log/LogLevel';
import {
  averageOf,
  longestPause,
  percentileOf,
  type PushStats,
  startAwakeTest,
  testAwake,
  visibilitySubject,
} from './monitor';

/**
 * `onPush` ignores pushes unless the state is `INITED`, which `init` sets while the constructor
 * runs.
 */
export enum MonitorState {
  UNKNOWN,
  INITED,
}

export enum PeriodType {
  /** Reports and restarts every ten minutes. */
  FIXED_PERIOD,
  /** Continues until the page is hidden. */
  WHOLE_VISIT,
}

/**
 * The strings are sent as the `trigger` tag of a report, so changing one changes the reported
 * data.
 */
export enum ReportTrigger {
  PERIOD = 'period',
  VISIBILITY = 'visibility',
  AWAKE = 'awake',
}

interface Tag {
  key: string;
  value: unknown;
}

interface MonitorOptions<Payload> {
  /**
   * Part of the log texts and the start of the report's name: `spot` reports as `spotStats`.
   */
  name?: string;
  /** Milliseconds between checks for a timeout. */
  timeouCheckInterval?: number;
  /** Milliseconds without a push that count as a timeout. */
  timeoutThreshold?: number;
  /** Compares two pushes, to count those without changes. */
  isEqual?: (a: Payload, b: Payload) => boolean;
  periodType?: PeriodType;
  tags?: Tag[];
}

interface ReportOptions {
  trigger: ReportTrigger;
  isAwake?: boolean;
  isPeriodEnd?: boolean;
  visibleChange?: boolean;
}

const period = 10 * minute;
const maxIntervals = 100;
/** Milliseconds. Shorter measurements aren't reported. */
const minReportTime = 4000;
/**
 * Milliseconds. `getStats` uses it while there are no intervals to judge by, whatever
 * `timeoutThreshold` is.
 */
const firstPushTimeout = 5000;

/** Measures how regularly a stream delivers data in browsers. Does nothing on phones. */
export class WSMonitor<Payload = unknown> {
  /** Always true, and only part of the interface. */
  readonly enable = true;
  state = MonitorState.UNKNOWN;
  isVisible = true;
  readonly timerMap = new Map<string, ReturnType<typeof setInterval>>();

  initTime?: number;
  pushCount = 0;
  timeToFirstData?: number;

  /**
   * Undefined until the first push after a start or `reset`, so no interval spans two
   * measurements.
   */
  wsLastPushTime?: number;
  /** Milliseconds between two pushes. Reported as `…WSInterval`. */
  wsPushIntervals: number[] = [];
  maxWSInterval = 0;

  // These fields make outages (gaps of over a minute) visible in averages: after an outage, all intervals start before it.
  /** Time of the last push, or of the last one before the outage. */
  preLastPushTime?: number;
  /** Milliseconds from `preLastPushTime` to each push. Reported as `…PushInterval`. */
  prePushIntervals: number[] = [];
  maxPushInterval = 0;

  /** A long gap counts when `checkTimeout` finds it, and again when the next push arrives. */
  timeoutCount = 0;
  /** When `checkTimeout` last counted a timeout. The next one counts only after another `timeoutThreshold`. */
  timeoutLastPushTime?: number;
  /** Number of pushes since the last one that changed something. */
  unchangedPushCount = 0;
  lastPayload?: Payload;
  /**
   * `offLineStartTime` is set only between an offline event and the next online event.
   * `offLineIntervals` holds finished spells, in milliseconds.
   */
  network: { offLineStartTime?: number; offLineIntervals: number[] } = { offLineIntervals: [] };

  private readonly name: string;
  private readonly timeouCheckInterval: number;
  private readonly timeoutThreshold: number;
  private readonly isEqual?: (a: Payload, b: Payload) => boolean;
  private readonly periodType: PeriodType;
  private tags: Tag[] = [];
  /**
   * Has to be a field initialiser: these run before the constructor's body, where `init` already
   * calls `startTimer`, which reads it.
   */
  private readonly isWeb = isWebPlatform();
  private events = new Subscription();

  constructor(options: MonitorOptions<Payload> = {}) {
    this.name = options.name ?? '';
    // With the defaults, a silent stream is noticed between 5000 and about 9500 ms after its last
    // push, depending on when the next check falls.
    this.timeouCheckInterval = options.timeouCheckInterval ?? 4500;
    this.timeoutThreshold = options.timeoutThreshold ?? 5000;
    this.isEqual = options.isEqual;
    this.periodType = options.periodType ?? PeriodType.FIXED_PERIOD;
    this.init(options.tags);
    this.registerEvent();
  }

  private init(tags: Tag[] = []) {
    this.tags = tags;
    this.initTime = now();
    this.state = MonitorState.INITED;
    this.startTimer();
  }

  onPush(payload?: Payload) {
    if (!this.isWeb || this.state !== MonitorState.INITED) return;
    // Takes the time before queueing, so that the caller's remaining work doesn't lengthen the
    // measured gap. The comparison of payloads runs after that work, and an error in `isEqual`
    // doesn't reach the caller.
    const time = now();
    queueMicrotask(() => this.count(time, payload));
  }

  /**
   * Updates the statistics for one push. The first push of a measurement has no predecessor, so it
   * adds no interval: n counted pushes give n - 1 intervals.
   */
  private count(time: number, payload: Payload | undefined) {
    if (this.wsLastPushTime !== undefined) {
      const gap = time - this.wsLastPushTime;
      const gapWithOutage = time - (this.preLastPushTime ?? this.wsLastPushTime);
      this.wsPushIntervals.push(gap);
      this.prePushIntervals.push(gapWithOutage);
      // Keeps the newest 100 entries when no period ends the measurement. `maxPushInterval` is
      // kept separately, so dropping an old entry doesn't lower the maximum.
      if (this.periodType !== PeriodType.FIXED_PERIOD && this.prePushIntervals.length > maxIntervals)
        this.prePushIntervals.shift();
      this.maxWSInterval = Math.max(this.maxWSInterval, gap);
      this.maxPushInterval = Math.max(this.maxPushInterval, gapWithOutage);
      if (gap > this.timeoutThreshold) this.timeoutCount += 1;
      // If the computer has slept, `testAwake` calls `onAwake`, which reports the intervals and starts a new measurement.
      const hasSlept = gap > longestPause && testAwake();
      // By now `onAwake` has already run, because the subject calls its subscribers synchronously.
      // Going on would count this push in the new measurement with a time taken before that began.
      // The gap is added above, before the check, so that the report still contains it.
      if (hasSlept) return;
    }
    this.timeToFirstData ??= time - (this.initTime ?? time);
    // Once a gap exceeds a minute, `preLastPushTime` stays put until `reset`. For pushes at 0, 1,
    // 71 and 72 s without sleep, `wsPushIntervals` gets 1, 70 and 1 s, but `prePushIntervals` gets
    // 1, 70 and 71 s.
    const hadOutage = this.preLastPushTime !== undefined && time - this.preLastPushTime > longestPause;
    if (!hadOutage) this.preLastPushTime = time;
    this.wsLastPushTime = time;
    this.pushCount += 1;
    // Payloads A, A, A, B give counts of 0, 1, 2, 0. Without `isEqual` or a payload the count
    // stays 0. The reference itself is kept, so a caller that alters and resends one object has it
    // compared with itself.
    const { lastPayload, isEqual } = this;
    const isSame =
      isEqual && payload !== undefined && lastPayload !== undefined && isEqual(payload, lastPayload);
    this.unchangedPushCount = isSame ? this.unchangedPushCount + 1 : 0;
    this.lastPayload = payload;
  }

  checkTimeout() {
    const { wsLastPushTime, timeoutLastPushTime, name } = this;
    if (wsLastPushTime === undefined) return;
    const time = now();
    // Counts a long silence repeatedly, but not at every check. With the defaults and a last push
    // at 0, checks at 4500, 9000, 13500 and 18000 ms count at 9000 and 18000: at 13500, only 4500
    // ms have passed since the last count.
    if (time - Math.max(wsLastPushTime, timeoutLastPushTime ?? 0) <= this.timeoutThreshold) return;
    this.timeoutCount += 1;
    this.timeoutLastPushTime = time;
    const text = `ws ${name} push time out ${time - wsLastPushTime}ms`;
    getTradeDependencyInstance().log(LogLevel.LEVEL_ERROR, QuotationSocketManagerTAG, text);
  }

  getStats(): PushStats {
    const { name, initTime, wsLastPushTime, preLastPushTime, wsPushIntervals, prePushIntervals } = this;
    const time = now();
    // The 0 covers an empty list, for which `Math.max` would return -Infinity. A spell that is
    // still going on isn't included.
    const maxOffLineTime = Math.max(0, ...this.network.offLineIntervals);
    // Without an interval, the time since the start stands in for both maxima. After 9 s with no
    // push or just one, they are 9000 and the timeout count is 1.
    if (wsLastPushTime === undefined || wsPushIntervals.length === 0) {
      const waitTime = initTime === undefined ? 0 : time - initTime;
      return {
        name,
        avgPushInterval: 0,
        avgWSInterval: 0,
        maxPushInterval: waitTime,
        maxWSInterval: waitTime,
        timeoutCount: waitTime > firstPushTimeout ? 1 : 0,
        unchangedPushCount: 0,
        timeToFirstData: 0,
        p90PushInterval: 0,
        p90WSInterval: 0,
        p99PushInterval: 0,
        p99WSInterval: 0,
        maxOffLineTime,
      };
    }
    // Adds the gap that is still open, so that a stream that has just stopped shows in the
    // averages. Intervals of 1000 and 1000 ms and a last push 4000 ms ago average 2000. The copy
    // leaves the stored list unchanged.
    const gaps = [...wsPushIntervals, time - wsLastPushTime];
    const gapsWithOutage = [...prePushIntervals, time - (preLastPushTime ?? wsLastPushTime)];
    return {
      name,
      avgPushInterval: averageOf(gapsWithOutage),
      avgWSInterval: averageOf(gaps),
      maxPushInterval: Math.floor(this.maxPushInterval),
      maxWSInterval: Math.floor(this.maxWSInterval),
      timeoutCount: this.timeoutCount,
      unchangedPushCount: this.unchangedPushCount,
      timeToFirstData: this.timeToFirstData ?? 0,
      p90PushInterval: percentileOf(gapsWithOutage, 0.9),
      p90WSInterval: percentileOf(gaps, 0.9),
      p99PushInterval: percentileOf(gapsWithOutage, 0.99),
      p99WSInterval: percentileOf(gaps, 0.99),
      maxOffLineTime,
    };
  }

  /**
   * Call `report` first if the data is needed, as the intervals are dropped here. The timers
   * restart too: after a wake-up in minute 7, the period ends in minute 17.
   */
  reset() {
    this.wsPushIntervals = [];
    this.prePushIntervals = [];
    this.wsLastPushTime = undefined;
    this.preLastPushTime = undefined;
    this.timeoutLastPushTime = undefined;
    this.unchangedPushCount = 0;
    this.timeoutCount = 0;
    this.lastPayload = undefined;
    this.pushCount = 0;
    this.timeToFirstData = undefined;
    this.initTime = now();
    this.network = { offLineIntervals: [] };
    this.clearTimers();
    this.startTimer();
  }

  startTimer() {
    if (!this.isWeb) return;
    this.repeat(`${this.name}Timeout`, this.timeouCheckInterval, () => this.checkTimeout());
    // A whole visit has no period timer, so its reports come from `onVisibility` and `onAwake`.
    if (this.periodType !== PeriodType.FIXED_PERIOD) return;
    this.repeat(`${this.name}Period`, period, () => {
      this.report({ trigger: ReportTrigger.PERIOD, isPeriodEnd: true });
      this.reset();
    });
  }

  private repeat(timer: string, interval: number, run: () => void) {
    // Replaces a timer with the same key, so repeated calls of `startTimer` don't double the
    // checks. `clearInterval` ignores undefined.
    clearInterval(this.timerMap.get(timer));
    this.timerMap.set(timer, setInterval(run, interval));
  }

  private clearTimers() {
    for (const timer of this.timerMap.values()) clearInterval(timer);
    this.timerMap.clear();
  }

  report({ trigger, isAwake, isPeriodEnd, visibleChange }: ReportOptions) {
    // Callers reset even when this returns early, so a measurement of under four seconds is
    // dropped, not added to the next.
    if (!this.isWeb || this.initTime === undefined || now() - this.initTime < minReportTime) return;
    const stats = this.getStats();
    const holder = getTradeDependencyInstance();
    holder.log(LogLevel.LEVEL_DEBUG, QuotationSocketManagerTAG, JSON.stringify(stats));
    const { offLineIntervals, offLineStartTime } = this.network;
    // `|| undefined` turns false into undefined, so these flags are sent only when true. The test
    // configuration comes last and wins if names coincide.
    const flags = {
      is0Push: this.pushCount === 0 || undefined,
      isAwake: isAwake || undefined,
      isPeriodEnd: isPeriodEnd || undefined,
      visibleChange,
      trigger,
      isOffLine: offLineIntervals.length > 0 || offLineStartTime !== undefined || undefined,
      ...getABTestConfig(),
    };
    // Has to come before `String(value)`, which would turn undefined into the text "undefined".
    const definedFlags = Object.entries(flags).filter(([, value]) => value !== undefined);
    holder.report(
      `${this.name}Stats`,
      { ...stats },
      {
        dest: ReportDest.SENTRY,
        op: 'WSStats',
        tags: [...this.tags, ...definedFlags.map(([key, value]) => ({ key, value: String(value) }))],
      },
    );
  }

  registerEvent() {
    this.events.unsubscribe();
    if (!this.isWeb) return;
    // A closed `Subscription` immediately unsubscribes whatever is added to it, so the old one
    // can't be reused.
    this.events = new Subscription();
    this.events.add(visibilitySubject.subscribe(({ isVisible }) => this.onVisibility(isVisible)));
    this.events.add(startAwakeTest().subscribe(() => this.onAwake()));
    this.events.add(onLineSubject.subscribe(({ isOnline }) => this.onNetwork(isOnline)));
  }

  private onVisibility(isVisible: boolean) {
    this.isVisible = isVisible;
    if (!isVisible) this.report({ trigger: ReportTrigger.VISIBILITY, visibleChange: true });
    this.reset();
    // Has to follow `reset`, which starts the timers again. When the page is shown, `reset` alone
    // begins a new measurement.
    if (!isVisible) this.clearTimers();
  }

  private onAwake() {
    // A hidden page already called `report` when it was hidden.
    if (this.isVisible) this.report({ trigger: ReportTrigger.AWAKE, isAwake: true });
    this.reset();
  }

  private onNetwork(isOnline: boolean) {
    const { offLineStartTime, offLineIntervals } = this.network;
    if (!isOnline) this.network.offLineStartTime = now();
    else if (offLineStartTime !== undefined) {
      // Changes the array in `network` through the shared reference. Going offline at 10 s and
      // online at 25 s adds 15000. An online event without a known start adds nothing.
      offLineIntervals.push(now() - offLineStartTime);
      this.network.offLineStartTime = undefined;
    }
  }
}
