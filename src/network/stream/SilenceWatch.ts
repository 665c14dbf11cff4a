import { minute } from '@/network/clock/spans';

/** A busy market speaks every second: who has been quiet for longer is asked for a sign of life. */
const quietTime = 2000;
const maxWait = 5000;
const longestSleep = 10_000;
const lookEvery = 1000;
/** A server that has never answered, but has spoken without a pause for so long, is also waited for only briefly. */
const habit = 10_000;
/** All others may just have nothing to tell: they are waited for so long. */
const longestQuiet = minute;
/** So many connections in a row may fall silent until their server has to answer again. */
const trust = 3;

interface Owner {
  /** Asks the server for a sign of life, and tells whether an answer is due. */
  ask: () => boolean;
  /** A server that usually speaks has been silent for so many milliseconds, and was asked for a sign of life. */
  onQuiet: (quietFor: number) => void;
  /** The server has stopped answering, though the connection stands: it must be opened anew. */
  onSilence: () => void;
}

/**
 * Notices a server that has gone silent though its connection stands. Not every server answers the question: one that never
 * has may just have nothing to tell.
 */
export class SilenceWatch {
  private timer?: ReturnType<typeof setInterval>;
  private heardAt = 0;
  private lookedAt = 0;
  private askedAt = 0;
  private isAnswerDue = false;
  /** Since when it has never paused. */
  private speaksSince = 0;
  /** How many more connections may fall silent; 0 before the first answer. */
  private trusted = 0;
  /** On this connection, the server has spoken without answering a question: what it says soon after one may be chance. */
  private isMute = false;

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
    this.speaksSince = this.heardAt;
    this.isMute = false;
    this.timer = setInterval(() => this.look(Date.now()), lookEvery);
  }

  stop() {
    clearInterval(this.timer);
    this.isAnswerDue = false;
  }

  onMessage() {
    const time = Date.now();
    // Only what comes after a silence can be the answer to a question: a busy server speaks anyway.
    if (this.isAnswerDue && this.askedAt - this.heardAt >= quietTime) this.judge(time - this.askedAt);
    if (time - this.heardAt >= quietTime) this.speaksSince = time;
    this.heardAt = time;
    this.isAnswerDue = false;
  }

  private judge(answeredAfter: number) {
    if (answeredAfter > maxWait) this.isMute = true;
    this.trusted = this.isMute ? 0 : trust;
  }

  /** Whether its silence means something. */
  private get isMissed() {
    return this.trusted > 0 || this.heardAt - this.speaksSince >= habit;
  }

  private look(time: number) {
    // The phone or the computer has slept, and its connection has most likely ended meanwhile.
    const hasSlept = time - this.lookedAt > longestSleep;
    this.lookedAt = time;
    const quietFor = time - this.heardAt;
    const waitLimit = this.isMissed ? maxWait : longestQuiet;
    if (hasSlept || (this.isAnswerDue && time - this.askedAt >= waitLimit)) {
      if (!hasSlept && this.trusted) this.trusted -= 1;
      this.owner.onSilence();
      return;
    }
    if (this.isAnswerDue) return;
    const isQuiet = quietFor >= quietTime;
    if (!isQuiet && time - this.askedAt < this.askEvery) return;
    this.askedAt = time;
    this.isAnswerDue = this.owner.ask();
    if (this.isAnswerDue && isQuiet && this.isMissed) this.owner.onQuiet(quietFor);
  }
}
