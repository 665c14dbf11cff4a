import { minute } from '@/network/clock/spans';

/** Milliseconds without a message before a ping is sent. Busy markets send messages every second. */
const pingDelay = 2000;
/** Maximum response time if the silence is unusual. */
const shortTimeout = 5000;
/** Maximum response time otherwise, as the server may simply have nothing to send. */
const longTimeout = minute;
/** Milliseconds without a check after which the device must have slept. */
const maxCheckGap = 10_000;
const checkInterval = 1000;
/** Milliseconds. After this long without a pause, a server is expected to continue, even if it never responds to pings. */
const minActivity = 10_000;
/** Number of connections in a row that may time out before the app no longer expects the server to respond to pings. */
const maxTimeouts = 3;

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
 */
export class SilenceWatch {
  private timer?: ReturnType<typeof setInterval>;
  private lastMessageAt = 0;
  private lastCheckAt = 0;
  private lastPingAt = 0;
  private isResponsePending = false;
  /** Start of the current period without pauses. */
  private activeSince = 0;
  /**
   * Above 0 if the server has responded to a ping, and is expected to do so again. Each timeout lowers it by 1: at 0, the server
   * may have stopped responding to pings. The next response sets it to `maxTimeouts` again. Kept when reconnecting.
   */
  private timeoutsLeft = 0;
  /**
   * Set if the first message after a ping came too late to be its response. Later messages on this connection don't count as
   * responses either, even if one happens to arrive soon after a ping.
   */
  private ignoresPings = false;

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
    this.ignoresPings = false;
    this.timer = setInterval(() => this.check(Date.now()), checkInterval);
  }

  stop() {
    clearInterval(this.timer);
    this.isResponsePending = false;
  }

  onMessage() {
    const time = Date.now();
    // Only a message after a silence can be the response to a ping: busy servers send messages anyway.
    if (this.isResponsePending && this.lastPingAt - this.lastMessageAt >= pingDelay)
      this.rateResponse(time - this.lastPingAt);
    if (time - this.lastMessageAt >= pingDelay) this.activeSince = time;
    this.lastMessageAt = time;
    this.isResponsePending = false;
  }

  /** Decides whether the first message after a ping was the response to it. `responseTime`: milliseconds since the ping. */
  private rateResponse(responseTime: number) {
    // A late message is probably no response to the ping: the server would have sent it anyway.
    if (responseTime > shortTimeout) this.ignoresPings = true;
    this.timeoutsLeft = this.ignoresPings ? 0 : maxTimeouts;
  }

  /** Whether silence is unusual for this server. */
  private get isSilenceUnusual() {
    return this.timeoutsLeft > 0 || this.lastMessageAt - this.activeSince >= minActivity;
  }

  private check(time: number) {
    // After the device has slept, the connection is most likely closed.
    const hasSlept = time - this.lastCheckAt > maxCheckGap;
    this.lastCheckAt = time;
    const timeout = this.isSilenceUnusual ? shortTimeout : longTimeout;
    const hasTimedOut = this.isResponsePending && time - this.lastPingAt >= timeout;
    if (hasSlept || hasTimedOut) {
      // After a sleep, the missing response says nothing about the server.
      if (!hasSlept && this.timeoutsLeft) this.timeoutsLeft -= 1;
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
