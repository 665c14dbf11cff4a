import { type Sandbox, startSandbox } from '../sandbox/startSandbox';
import { createArranger } from './arrange';
import type { Bundle } from './bundle';
import { describePhone, type PhoneKind } from './describePhone';
import { startEngine } from './engine';
import type { Faults } from './faults';
import type { StoredData } from './native/setup';
import { createNetwork } from './network';
import { createTimers } from './timers';
import { loadTranslations } from './words';

// A phone: an engine that runs the app, with its own clock, layout and sandbox exchange. Its time stands still while the app, the
// sandbox or the layout work, so results don't depend on the speed of the machine.

/** Start time of all phones. A fixed date keeps the results reproducible. */
const startTime = Date.UTC(2026, 5, 1, 9, 30);
/** Longest jump of the clock in milliseconds, about the interval at which the sandbox updates live prices. */
const maxStep = 250;

/** State that a restarted app continues with. */
export interface PreviousRun {
  sandbox: Sandbox;
  storedData: StoredData;
}

/** Prints background events in verbose mode. */
const note = (text: string) => {
  if (process.env.VERBOSE) console.log(`  ${text.slice(0, 1000)}`);
};

export const startPhone = async (
  kind: PhoneKind,
  bundle: Bundle,
  faults: Pick<Faults, 'add'>,
  previousRun?: PreviousRun,
) => {
  const { locale } = kind;
  const sandbox = previousRun?.sandbox ?? (await startSandbox({ startTime, hasManualClock: true }));
  const { clock } = sandbox;
  const [words, setup] = await Promise.all([
    loadTranslations(locale),
    describePhone({ ...kind, time: clock.now() }, previousRun?.storedData),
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

  /**
   * Waits until the app and its servers have nothing left to do at this time. `carryAll` sends the app's requests, `receiveAll`
   * waits for live updates.
   */
  const finish = async () => {
    do {
      await engine.call('finishWork');
      while (await network.carryAll()) await engine.call('finishWork');
      if (await network.receiveAll()) await engine.call('finishWork');
      if (arranger.isDue()) await arranger.arrange();
    } while (network.isBusy() || arranger.isDue());
  };

  /** Lets milliseconds pass: the phone's time jumps from one event to the next, however long the machine works on each. */
  const advance = async (ms: number) => {
    const end = clock.now() + ms;
    await finish();
    while (clock.now() < end) {
      const next = Math.min(end, timers.nextDue(), clock.now() + maxStep);
      clock.shift(Math.max(0, next - clock.now()));
      engine.notify('setTime', clock.now());
      for (const id of timers.takeDue()) engine.notify('fireTimer', id);
      await finish();
    }
  };

  /** Waits until the app sends no more requests, or until `maxWait`. Returns false after a timeout. */
  const settle = async (maxWait = 5000) => {
    const step = 50;
    let quietSteps = 0;
    for (let waited = 0; quietSteps < 3 && waited < maxWait; waited += step) {
      const requestsBefore = network.requestedEndpoints().length;
      await advance(step);
      quietSteps = network.requestedEndpoints().length > requestsBefore ? 0 : quietSteps + 1;
    }
    return quietSteps === 3;
  };

  const kill = () => {
    engine.stop();
    network.stop();
  };

  const phone = {
    ...engine,
    screen: setup.screen,
    advance,
    settle,
    /** Translates the names of buttons and fields into the phone's language. */
    words,
    sandbox,
    requestedEndpoints: network.requestedEndpoints,
    sentChanges: network.sentChanges,
    /** Makes requests to one endpoint fail, or to all with "all". Without a parameter, requests succeed again. */
    setOutage: network.setOutage,
    breakAfter: network.breakAfter,
    isConnected: network.isConnected,
    /** Returns all views on the screen with their frames. */
    readScreen: arranger.arrange,
    /** Current page, for fault reports. Set by the callers. */
    page: 'start',
    /** Turns the phone's connection on or off. */
    connect: async (isConnected: boolean) => {
      network.connect(isConnected);
      await engine.call('connect', isConnected);
    },
    /** Kills the app as the system would. Pass the result to `startPhone` to restart it. */
    kill: async (): Promise<PreviousRun> => {
      const storedData = await engine.call('readStoredData');
      kill();
      return { sandbox, storedData };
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
    // Prints the engine's output that is no message from the app.
    note,
  );
  engine.define('phoneSetup', setup);
  // Defines the commands for `engine.call`, such as "start".
  engine.evaluate(bundle.nativeHalf);
  await engine.call('start', bundle.app);
  await settle();
  return phone;
};
export type Phone = Awaited<ReturnType<typeof startPhone>>;
