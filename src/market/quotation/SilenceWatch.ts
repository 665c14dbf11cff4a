const longestSilence = 10_000;

/** Notices a server that has gone silent though its connection stands. */
export class SilenceWatch {
  private askTimer?: ReturnType<typeof setInterval>;
  private deadline?: ReturnType<typeof setTimeout>;
  private isQuiet = false;

  constructor(
    private readonly askEvery: number,
    /** Asks the server for a sign of life, told whether it has been quiet; tells whether an answer is due. */
    private readonly ask: (isQuiet: boolean) => boolean,
    private readonly onSilence: () => void,
  ) {}

  start() {
    this.stop();
    this.isQuiet = true;
    let askedAt = Date.now();
    this.askTimer = setInterval(() => {
      const sinceLast = Date.now() - askedAt;
      askedAt = Date.now();
      // The phone or the computer has slept, and its connection has most likely ended meanwhile.
      if (sinceLast > this.askEvery + longestSilence) {
        this.onSilence();
        return;
      }
      const isDue = this.ask(this.isQuiet);
      this.isQuiet = true;
      if (isDue) this.deadline ??= setTimeout(this.onSilence, longestSilence);
    }, this.askEvery);
  }

  stop() {
    clearInterval(this.askTimer);
    this.onMessage();
  }

  onMessage() {
    this.isQuiet = false;
    if (this.deadline === undefined) return;
    clearTimeout(this.deadline);
    this.deadline = undefined;
  }
}
