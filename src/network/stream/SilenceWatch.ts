/** A busy market speaks every second: who has been quiet for longer is asked for a sign of life. */
const quietTime = 2000;
const longestWait = 5000;
const longestSleep = 10_000;
const lookEvery = 1000;

interface Owner {
  /** Asks the server for a sign of life, and tells whether an answer is due. */
  ask: () => boolean;
  /** Nothing has been heard for so many milliseconds, and the server has been asked why. */
  onQuiet: (quietFor: number) => void;
  /** The connection is dead, though it stands. */
  onSilence: () => void;
}

/** Notices a server that has gone silent though its connection stands. */
export class SilenceWatch {
  private timer?: ReturnType<typeof setInterval>;
  private heardAt = 0;
  private lookedAt = 0;
  private askedAt = 0;
  private isAnswerDue = false;

  constructor(
    private readonly owner: Owner,
    /** The server is asked at least so often, however much it tells. */
    private readonly askEvery = Infinity,
  ) {}

  start() {
    this.stop();
    this.heardAt = Date.now();
    this.lookedAt = this.heardAt;
    this.askedAt = this.heardAt;
    this.timer = setInterval(() => this.look(Date.now()), lookEvery);
  }

  stop() {
    clearInterval(this.timer);
    this.isAnswerDue = false;
  }

  onMessage() {
    this.heardAt = Date.now();
    this.isAnswerDue = false;
  }

  private look(time: number) {
    // The phone or the computer has slept, and its connection has most likely ended meanwhile.
    const hasSlept = time - this.lookedAt > longestSleep;
    this.lookedAt = time;
    const quietFor = time - this.heardAt;
    if (hasSlept || (this.isAnswerDue && time - this.askedAt >= longestWait)) {
      this.owner.onSilence();
      return;
    }
    if (this.isAnswerDue) return;
    const isQuiet = quietFor >= quietTime;
    if (!isQuiet && time - this.askedAt < this.askEvery) return;
    this.askedAt = time;
    this.isAnswerDue = this.owner.ask();
    if (this.isAnswerDue && isQuiet) this.owner.onQuiet(quietFor);
  }
}
