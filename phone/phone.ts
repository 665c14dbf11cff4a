import { readFile } from 'node:fs/promises';
import { setTimeout as wait } from 'node:timers/promises';
import { type Sandbox, startSandbox } from '../sandbox/startSandbox';
import { isRTL } from '../src/platform/device/isRTL';
import { createArranger } from './arrange';
import type { Bundle } from './bundle';
import { startEngine } from './engine';
import { readExpoModules } from './expoModules';
import type { Faults } from './faults';
import type { Kept } from './native/setup';
import { createNetwork } from './network';
import { readWords } from './words';

// One phone: an engine that runs the app, with a clock, a layout and a sandbox exchange of its own.

export interface PhoneKind {
  /** The phone's own language: "en-US". */
  locale: string;
  /** Writes numbers as iPhones do. */
  isIPhone: boolean;
  /** How large its user wants letters to be. */
  fontScale?: number;
  /** It knows its user by a finger. */
  hasFinger?: boolean;
  /** The link that starts the app. */
  link?: string;
}

/** What has happened before the app is started once more. */
export interface Past {
  sandbox: Sandbox;
  kept: Kept;
}

const screen = { width: 412, height: 892 };

/** What happens beside the app's pages, for those who ask. */
const note = (text: string) => {
  if (process.env.VERBOSE) console.log(`  ${text.slice(0, 1000)}`);
};

export const startPhone = async (kind: PhoneKind, bundle: Bundle, faults: Faults, past?: Past) => {
  const { locale, isIPhone, fontScale = 1, hasFinger = false, link } = kind;
  const isRightToLeft = isRTL(locale);
  const [sandbox, words, expoModules, manifest] = await Promise.all([
    past?.sandbox ?? startSandbox(),
    readWords(locale),
    readExpoModules(),
    readFile('app.json', 'utf8'),
  ]);
  const engine = startEngine(locale);
  const network = createNetwork(engine, sandbox.origin, note);
  const arranger = createArranger(engine, { ...screen, fontScale }, isRightToLeft);
  const timers = new Map<number, NodeJS.Timeout>();

  /** Waits until the servers have answered everything, or for as long as a person would. */
  const settle = async (most = 5000) => {
    const end = Date.now() + most;
    for (let quiet = 0; quiet < 3 && Date.now() < end; quiet = network.isBusy() ? 0 : quiet + 1) {
      await wait(50);
      await engine.ask('catchUp');
    }
  };

  const kill = () => {
    engine.stop();
    network.stop();
    for (const timer of timers.values()) clearTimeout(timer);
  };

  const phone = {
    ...engine,
    settle,
    words,
    sandbox,
    asked: network.asked,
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
      timer: ({ id, ms, repeats }) => {
        const ring = () => engine.tell('ring', id);
        timers.set(id, repeats ? setInterval(ring, ms) : setTimeout(ring, ms));
      },
      clear: ({ id }) => {
        clearTimeout(timers.get(id));
        timers.delete(id);
      },
      drawn: arranger.drawn,
      error: ({ text, stack }) => faults.add({ page: phone.page, text, stack }),
      note,
    },
    note,
  );
  engine.define('phoneSetup', {
    isIPhone,
    locale,
    isRightToLeft,
    screen,
    fontScale,
    hasFinger,
    link,
    kept: past?.kept,
    expoModules,
    manifest: JSON.parse(manifest).expo,
  });
  engine.evaluate(bundle.nativeHalf);
  await engine.ask('start', bundle.app);
  await settle();
  return phone;
};
export type Phone = Awaited<ReturnType<typeof startPhone>>;
