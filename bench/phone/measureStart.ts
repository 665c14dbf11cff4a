import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { execa } from 'execa';
import { build } from 'vite';
import { buildSettings } from '../../phone/buildSettings';
import { describePhone } from '../../phone/describePhone';
import { printResult } from '../printResult';
import { bestOf } from '../timesOf';

const folder = 'dist/bench/phone';
const rounds = 5;
/** Path of the phones' engine. Without it, the apps run in Node. */
const engine = process.env.PHONE_ENGINE;
/** The shell measures in hundredths of a second, too coarse for a single start of the empty app. */
const startsPerRun = 10;

/** `texts`: the title of the first page, and a text at the end of its initial content. */
const apps = {
  app: { entry: 'index.ts', texts: ['Velkor', 'Verify identity'] },
  empty: { entry: 'bench/emptyApp/index.tsx', texts: ['Empty', 'Row 140'] },
};
type Name = keyof typeof apps;

interface Start {
  /** CPU time in ms. Other programs don't affect it. */
  work: number;
  /** Number of modules that were executed until each of the texts was visible. */
  modules: number[];
}

/** Bundles a script. Its exports become a global variable of this name. */
const buildScript = async (entry: string, name: string) => {
  const result = await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, target: 'es2022', lib: { entry, formats: ['iife'], name } },
  });
  const [file] = [result].flat().flatMap((output) => ('output' in output ? output.output : []));
  if (file?.type !== 'chunk') throw new Error(`${entry} was not built.`);
  return file.code;
};

/**
 * Builds the simulated phone: the environment of the engine, the native side, and the measurements, in the order of their
 * dependencies.
 */
const buildPhone = async () => {
  const setup = await describePhone({ locale: 'en-US', isIPhone: false });
  const outside = await buildScript('bench/phone/outside.ts', 'outside');
  const measurements = await buildScript('bench/phone/measurements.ts', 'measurements');
  return `globalThis.phoneSetup = ${JSON.stringify(setup)};\n${outside}\n(() => { ${measurements} })();`;
};

/**
 * Builds an app as phones run it: bundled and minified by Metro, then compiled to bytecode if there is an engine. Returns a
 * function that starts it.
 */
const buildApp = async (name: Name, phone: string) => {
  const { entry, texts } = apps[name];
  const bundle = `${folder}/${name}.bundle.js`;
  const script = `${folder}/${name}.js`;
  const code = `${folder}/${name}.hbc`;
  const options = [
    '--platform',
    'android',
    '--dev',
    'false',
    '--entry-file',
    entry,
    '--bundle-output',
    bundle,
  ];
  await execa('expo', ['export:embed', ...options], {
    preferLocal: true,
    env: buildSettings,
  });
  // The bundle starts with a `var` statement, whose declarations would collide with those of the simulated phone in the same
  // script. Without `var`, they become assignments.
  const app = (await readFile(bundle, 'utf8')).replace(/^var /, '');
  // `measurements.ts` defines `startApp`, and reads `awaited`.
  await writeFile(script, `${phone}\nawaited = ${JSON.stringify(texts)};\n${app}\nstartApp();`);
  if (engine) await execa(engine, ['-w', '-O', '-emit-binary', `-out=${code}`, script]);
  const command = engine ? [engine, '-b', code] : [process.execPath, 'phone/node.mjs', script];
  return async (): Promise<Start> => {
    // `times` prints the CPU time of the shell, and then of its child processes.
    const startAll = `for start in $(seq ${startsPerRun}); do "$@" || exit 1; done; times`;
    const { stdout } = await execa('sh', ['-c', startAll, 'sh', ...command]);
    const lines = stdout.split('\n');
    // Module counts of the first start.
    const modules = lines.slice(0, texts.length).map(Number);
    const times = Array.from(
      (lines.at(-1) ?? '').matchAll(/(\d+)m([\d.]+)s/g),
      ([, minutes, seconds]) => Number(minutes) * 60_000 + Number(seconds) * 1000,
    );
    // Each start prints a line for each text, and `times` adds two.
    if (lines.length !== startsPerRun * texts.length + 2 || times.length !== 2 || modules.some(Number.isNaN))
      throw new Error(`${name}: ${stdout}`);
    return { work: times.reduce((sum, time) => sum + time) / startsPerRun, modules };
  };
};

/** The fastest run, and the slowest in brackets. */
const inWords = (values: number[]) =>
  `${bestOf(values).toFixed(0)} (up to ${Math.max(...values).toFixed(0)})`;

/** Compares the start with an empty app that uses the same libraries. */
export const measureStart = async () => {
  await mkdir(folder, { recursive: true });
  const phone = await buildPhone();
  const [startApp, startEmpty] = [await buildApp('app', phone), await buildApp('empty', phone)];
  const starts: Record<Name, Start>[] = [];
  for (let round = 0; round <= rounds; round += 1)
    starts.push({ app: await startApp(), empty: await startEmpty() });
  /** Prints how much the app needs compared with the empty one. `atMost`: maximum ratio. `of` picks the measured value. */
  const compare = (name: string, atMost: number, of: (start: Start) => number | undefined) => {
    // The first round only warms up.
    const valuesOf = (which: Name) => starts.slice(1).map((start) => of(start[which]) ?? Number.NaN);
    const [ours, theirs] = [valuesOf('app'), valuesOf('empty')];
    const detail = `${inWords(ours)}, empty app ${inWords(theirs)}`;
    printResult(name, bestOf(ours) / bestOf(theirs), 'times as much', { atMost }, detail);
  };
  compare('on phones, modules to the first page', 2, ({ modules }) => modules[0]);
  compare('on phones, modules until the first page is complete', 2.5, ({ modules }) => modules.at(-1));
  compare('on phones, ms of work until the first page is complete', 3.5, ({ work }) => work);
};
