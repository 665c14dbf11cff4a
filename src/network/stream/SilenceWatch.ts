import { minute } from '@/network/clock/spans';

/** Milliseconds without a message before a ping is sent. Busy markets send messages every second. */
const pingDelay = 2000;
/** Maximum response time, if the silence is unusual. */
const maxWait = 5000;
/** Milliseconds without a check after which the device must have slept. */
const maxCheckGap = 10_000;
const checkInterval = 1000;
/** A server that has sent messages without a pause for this long is expected to continue, even if it never responds to pings. */
const minActivity = 10_000;
/** Maximum response time otherwise, as the server may simply have nothing to send. */
const maxSilence = minute;
/** After a response to a ping, this many silent connections in a row are closed after `maxWait` instead of `maxSilence`. */
const maxTrust = 3;

interface Owner {
  /** Sends a ping. Returns whether the server should respond. */
  ask: () => boolean;
  /** Called when a server that usually sends messages is silent, after a ping was sent. Its latest data may be outdated. */
  onQuiet: (quietFor: number) => void;
  /** Called when the server doesn't respond although the connection is open. Reconnect then. */
  onSilence: () => void;
}

/**
 * Detects servers that fall silent although the connection is open. Some servers never respond to pings, so their silence may
 * only mean that there is nothing to send.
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
   * Set to `maxTrust` by a response to a ping, and kept when reconnecting. While it is above 0, the server is expected to respond
   * to each ping.
   */
  private remainingTrust = 0;
  /** The server doesn't respond to pings on this connection. A message soon after a ping is then a coincidence. */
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

  private rateResponse(answeredAfter: number) {
    if (answeredAfter > maxWait) this.ignoresPings = true;
    this.remainingTrust = this.ignoresPings ? 0 : maxTrust;
  }

  /** Whether silence is unusual for this server. */
  private get isSilenceUnusual() {
    return this.remainingTrust > 0 || this.lastMessageAt - this.activeSince >= minActivity;
  }

  private check(time: number) {
    // After the device has slept, the connection is most likely closed.
    const hasSlept = time - this.lastCheckAt > maxCheckGap;
    this.lastCheckAt = time;
    const quietFor = time - this.lastMessageAt;
    const waitLimit = this.isSilenceUnusual ? maxWait : maxSilence;
    if (hasSlept || (this.isResponsePending && time - this.lastPingAt >= waitLimit)) {
      if (!hasSlept && this.remainingTrust) this.remainingTrust -= 1;
      this.owner.onSilence();
      return;
    }
    if (this.isResponsePending) return;
    const isQuiet = quietFor >= pingDelay;
    if (!isQuiet && time - this.lastPingAt < this.pingInterval) return;
    this.lastPingAt = time;
    this.isResponsePending = this.owner.ask();
    if (this.isResponsePending && isQuiet && this.isSilenceUnusual) this.owner.onQuiet(quietFor);
  }
}
