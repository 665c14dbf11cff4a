import { minute } from '@/network/clock/spans';
import { PingResponses } from './PingResponses';

/** Milliseconds without a message before a ping is sent. Busy markets send messages every second. */
const pingDelay = 2000;
/** Maximum response time if the silence is unusual. */
const shortTimeout = 5000;
/** Maximum response time otherwise, as the server may simply have nothing to send. */
const longTimeout = minute;
/** Milliseconds without a check after which the device must have slept. */
const maxCheckGap = 10_000;
const checkInterval = 1000;
/** Milliseconds of messages without a pause after which silence is unusual, even if the server never responds to pings. */
const minActivity = 10_000;

interface Owner {
  /** Sends a ping. Returns whether the server should respond. */
  sendPing: () => boolean;
  /** Called after a ping if the silence is unusual: the latest data may be outdated. The server can still respond. */
  onUnusualSilence: (silentFor: number) => void;
  /** Called when the server doesn't respond although the connection is open. Reconnect then. */
  onNoResponse: () => void;
}

/**
 * Detects servers that fall silent although the connection is open. After two seconds without a message, it sends a ping. How long
 * it waits for the next message depends on the server:
 *
 * - Five seconds if the server has responded to pings, or has just sent messages for ten seconds without a pause: its silence is
 *   unusual.
 * - Otherwise a minute. Some servers never respond to pings, so their silence may only mean that there is nothing to send.
 *
 * Responses can't be told from other messages. So the first message after a ping counts as the response if it arrives within five
 * seconds.
 */
export class SilenceWatch {
  private timer?: ReturnType<typeof setInterval>;
  private lastMessageAt = 0;
  private lastCheckAt = 0;
  private lastPingAt = 0;
  private isResponsePending = false;
  /** Start of the current period without pauses. */
  private activeSince = 0;
  private readonly pingResponses = new PingResponses();

  constructor(
    private readonly owner: Owner,
    /** Maximum milliseconds between two pings, even if messages arrive. */
    private readonly pingInterval = Infinity,
  ) {}

  start() {
    this.stop();
    this.lastMessageAt = Date.now();
    this.lastCheckAt = this.lastMessageAt;
    this.lastPingAt = this.lastMessageAt;
    this.activeSince = this.lastMessageAt;
    this.pingResponses.onConnect();
    this.timer = setInterval(() => this.check(Date.now()), checkInterval);
  }

  stop() {
    clearInterval(this.timer);
    this.isResponsePending = false;
  }

  onMessage() {
    const time = Date.now();
    // Only a message after a silence can be the response to a ping: busy servers send messages anyway.
    const wasSilentBeforePing = this.lastPingAt - this.lastMessageAt >= pingDelay;
    if (this.isResponsePending && wasSilentBeforePing) {
      // The server would have sent a late message without the ping, too.
      if (time - this.lastPingAt > shortTimeout) this.pingResponses.onIgnoredPing();
      else this.pingResponses.onResponse();
    }
    const isAfterPause = time - this.lastMessageAt >= pingDelay;
    if (isAfterPause) this.activeSince = time;
    this.lastMessageAt = time;
    this.isResponsePending = false;
  }

  /** Whether silence is unusual for this server. */
  private get isSilenceUnusual() {
    const wasJustBusy = this.lastMessageAt - this.activeSince >= minActivity;
    return this.pingResponses.areExpected || wasJustBusy;
  }

  private check(time: number) {
    // After the device has slept, the connection is most likely closed.
    const hasSlept = time - this.lastCheckAt > maxCheckGap;
    this.lastCheckAt = time;
    const timeout = this.isSilenceUnusual ? shortTimeout : longTimeout;
    const hasTimedOut = this.isResponsePending && time - this.lastPingAt >= timeout;
    if (hasSlept || hasTimedOut) {
      // If the device has slept, the missing response says nothing about the server.
      if (!hasSlept) this.pingResponses.onTimeout();
      this.owner.onNoResponse();
      return;
    }
    if (this.isResponsePending) return;
    const silentFor = time - this.lastMessageAt;
    const isSilent = silentFor >= pingDelay;
    const isPingDue = isSilent || time - this.lastPingAt >= this.pingInterval;
    if (!isPingDue) return;
    this.lastPingAt = time;
    this.isResponsePending = this.owner.sendPing();
    if (this.isResponsePending && isSilent && this.isSilenceUnusual) this.owner.onUnusualSilence(silentFor);
  }
}
