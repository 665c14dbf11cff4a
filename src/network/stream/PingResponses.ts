/** Number of connections in a row that may time out before the app no longer expects the server to respond to pings. */
const maxTimeouts = 3;

/** Remembers whether a server responds to pings, also when it is connected again. Some servers never do. */
export class PingResponses {
  /** Starts at 0, as a new server may never respond. */
  private timeoutsLeft = 0;
  /** The server has ignored a ping on this connection. */
  private hasIgnoredPing = false;

  /** Whether the server is expected to respond to pings. */
  get areExpected() {
    return this.timeoutsLeft > 0;
  }

  onConnect() {
    this.hasIgnoredPing = false;
  }

  onResponse() {
    // If the server has ignored a ping before, this message has only happened to arrive soon after another one.
    if (!this.hasIgnoredPing) this.timeoutsLeft = maxTimeouts;
  }

  onIgnoredPing() {
    this.hasIgnoredPing = true;
    this.timeoutsLeft = 0;
  }

  /** Called when a connection ends because the server doesn't respond. */
  onTimeout() {
    if (this.timeoutsLeft > 0) this.timeoutsLeft -= 1;
  }
}
