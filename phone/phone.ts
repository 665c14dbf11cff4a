import { type Sandbox, startSandbox } from '../sandbox/startSandbox';
import { createArranger } from './arrange';
import type { Bundle } from './bundle';
import { describePhone, type PhoneKind } from './describePhone';
import { startEngine } from './engine';
import type { Faults } from './faults';
import type { Kept } from './native/setup';
import { createNetwork } from './network';
import { createTimers } from './timers';
import { readWords } from './words';

// One phone: an engine that runs the app, with a clock, a layout and a sandbox exchange of its own. Its time stands still while
// the app, its servers or the layout work: what happens never depends on how busy the machine is.

/** Where all phones' clocks start: the same code gives the same result on any day. */
const startTime = Date.UTC(2026, 5, 1, 9, 30);
/** Milliseconds. The sandbox sends live prices about as often. */
const longestStep = 250;

/** What has happened before the app is started once more. */
export interface Past {
  sandbox: Sandbox;
  kept: Kept;
}

/** What happens beside the app's pages, for those who ask. */
const note = (text: string) => {
  if (process.env.VERBOSE) console.log(`  ${text.slice(0, 1000)}`);
};

export const startPhone = async (
  kind: PhoneKind,
  bundle: Bundle,
  faults: Pick<Faults, 'add'>,
  past?: Past,
) => {
  const { locale } = kind;
  const sandbox = past?.sandbox ?? (await startSandbox({ startTime, hasManualClock: true }));
  const { clock } = sandbox;
  const [words, setup] = await Promise.all([
    readWords(locale),
    describePhone({ ...kind, time: clock.now() }, past?.kept),
  ]);
  const engine = startEngine(locale);
  const network = createNetwork(engine, sandbox.origin, note);
  const arranger = createArranger(
    engine,
    { ...setup.screen, fontScale: setup.fontScale },
    setup.isRightToLeft,
    clock.now,
  );
  const timers = createTimers(clock.now);

  /** Waits until the app and its servers have nothing left to do at this time. */
  const finish = async () => {
    do {
      await engine.ask('catchUp');
      while (await network.carryAll()) await engine.ask('catchUp');
      if (await network.receiveAll()) await engine.ask('catchUp');
      if (arranger.isDue()) await arranger.arrange();
    } while (network.isBusy() || arranger.isDue());
  };

  /** Lets milliseconds pass: the phone's time jumps from one event to the next, however long the machine works on each. */
  const pass = async (ms: number) => {
    const end = clock.now() + ms;
    await finish();
    while (clock.now() < end) {
      const next = Math.min(end, timers.nextDue(), clock.now() + longestStep);
      clock.shift(Math.max(0, next - clock.now()));
      engine.tell('setTime', clock.now());
      for (const id of timers.takeDue()) engine.tell('ring', id);
      await finish();
    }
  };

  /**
   * Waits until all servers have responded and the app sends no more requests, or for as long as a person would. Returns whether
   * that is so.
   */
  const settle = async (maxWait = 5000) => {
    const step = 50;
    let quiet = 0;
    for (let waited = 0; quiet < 3 && waited < maxWait; waited += step) {
      const asked = network.asked().length;
      await pass(step);
      quiet = network.asked().length > asked ? 0 : quiet + 1;
    }
    return quiet === 3;
  };

  const kill = () => {
    engine.stop();
    network.stop();
  };

  const phone = {
    ...engine,
    screen: setup.screen,
    pass,
    settle,
    words,
    sandbox,
    asked: network.asked,
    refuse: network.refuse,
    /** What is on the screen, and where. */
    look: arranger.arrange,
    /** Where the user is, as faults tell it. */
    page: 'start',
    /** Loses its connection, or finds it again. */
    connect: async (isConnected: boolean) => {
      network.connect(isConnected);
      await engine.ask('connect', isConnected);
    },
    /** The system kills the app. What it gives is where the next start begins. */
    kill: async (): Promise<Past> => {
      const kept = await engine.ask('readKept');
      kill();
      return { sandbox, kept };
    },
    stop: async () => {
      kill();
      await sandbox.close();
    },
  };

  engine.listen(
    {
      ...network.listeners,
      timer: timers.start,
      clear: timers.clear,
      drawn: arranger.drawn,
      error: ({ text, stack }) => faults.add({ page: phone.page, text, stack }),
      note,
    },
    note,
  );
  engine.define('phoneSetup', setup);
  engine.evaluate(bundle.nativeHalf);
  await engine.ask('start', bundle.app);
  await settle();
  return phone;
};
export type Phone = Awaited<ReturnType<typeof startPhone>>;
