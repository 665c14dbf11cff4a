import { setTimeout as wait } from 'node:timers/promises';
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

// One phone: an engine that runs the app, with a clock, a layout and a sandbox exchange of its own.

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
  const [sandbox, words, setup] = await Promise.all([
    past?.sandbox ?? startSandbox(),
    readWords(locale),
    describePhone(kind, past?.kept),
  ]);
  const engine = startEngine(locale);
  const network = createNetwork(engine, sandbox.origin, note);
  const arranger = createArranger(
    engine,
    { ...setup.screen, fontScale: setup.fontScale },
    setup.isRightToLeft,
  );
  const timers = createTimers((id) => engine.tell('ring', id));

  /**
   * Waits until the servers have answered everything and nothing more is asked, or for as long as a person would. Tells whether
   * that is so.
   */
  const settle = async (most = 5000) => {
    const end = Date.now() + most;
    let quiet = 0;
    while (quiet < 3 && Date.now() < end) {
      const asked = network.asked().length;
      await wait(50);
      await engine.ask('catchUp');
      quiet = network.isBusy() || network.asked().length > asked ? 0 : quiet + 1;
    }
    return quiet === 3;
  };

  /**
   * What takes a second, for the phone and its exchange, is over at once. On a busy machine, no more comes to its end by then.
   */
  const passSecond = async () => {
    sandbox.clock.shift(1000);
    await engine.ask('pass', 1000);
    timers.pass(1000);
    return settle();
  };

  const kill = () => {
    engine.stop();
    network.stop();
    timers.stop();
  };

  const phone = {
    ...engine,
    screen: setup.screen,
    settle,
    passSecond,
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
      clear: ({ id }) => timers.clear(id),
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
