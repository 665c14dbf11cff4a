import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { execa } from 'execa';
import { build } from 'vite';
import { buildSettings } from '../../phone/buildSettings';
import { describePhone } from '../../phone/describePhone';
import { tell } from '../tell';
import { bestOf } from '../timesOf';

const folder = 'dist/bench/phone';
const rounds = 5;
/** The shell counts in hundredths of a second, which is much for a single start of the empty app. */
const startsAtATime = 10;

/** The page's own name, and what it begins with. */
const apps = {
  app: { entry: 'index.ts', texts: ['Velkor', 'Create an account'] },
  empty: { entry: 'bench/emptyApp/index.tsx', texts: ['Empty', 'Row 140'] },
};
type Name = keyof typeof apps;

interface Start {
  /** What the processor had to do, in ms: on a busy machine, a clock would tell of other programs. */
  work: number;
  /** How many have run until each of the texts can be read. */
  modules: number[];
}

/** One script, whose exports are a global of this name. */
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

/** What stands in for the phone, each part before the one that needs it: all around the engine, its native half, and what measures. */
const buildStage = async () => {
  const setup = await describePhone({ locale: 'en-US', isIPhone: false });
  const outside = await buildScript('bench/phone/outside.ts', 'outside');
  const measurements = await buildScript('bench/phone/measurements.ts', 'measurements');
  return `globalThis.phoneSetup = ${JSON.stringify(setup)};\n${outside}\n(() => { ${measurements} })();`;
};

/** As phones get it: bundled and shrunk by Metro, then made into the engine's own code. */
const buildApp = async (engine: string, name: Name, stage: string) => {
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
  // What it declares would stand in the way of the native half, which is in the same script.
  const app = (await readFile(bundle, 'utf8')).replace(/^var /, '');
  await writeFile(script, `${stage}\nawaited = ${JSON.stringify(texts)};\n${app}\nstartApp();`);
  await execa(engine, ['-w', '-O', '-emit-binary', `-out=${code}`, script]);
  return async (): Promise<Start> => {
    // The shell tells what it has worked itself, and then what its programs have.
    const startAll = `for start in $(seq ${startsAtATime}); do "$0" -b "$1" || exit 1; done; times`;
    const { stdout } = await execa('sh', ['-c', startAll, engine, code]);
    const lines = stdout.split('\n');
    const modules = lines.slice(0, texts.length).map(Number);
    const times = Array.from(
      (lines.at(-1) ?? '').matchAll(/(\d+)m([\d.]+)s/g),
      ([, minutes, seconds]) => Number(minutes) * 60_000 + Number(seconds) * 1000,
    );
    if (lines.length !== startsAtATime * texts.length + 2 || times.length !== 2 || modules.some(Number.isNaN))
      throw new Error(`${name}: ${stdout}`);
    return { work: times.reduce((sum, time) => sum + time) / startsAtATime, modules };
  };
};

const inWords = (values: number[]) =>
  `${bestOf(values).toFixed(0)} (up to ${Math.max(...values).toFixed(0)})`;

/** The way to the first page in the phones' engine, beside an empty app of the same libraries. */
export const measureStart = async () => {
  const engine = process.env.PHONE_ENGINE;
  if (!engine) {
    console.log('left out: the start on phones, as PHONE_ENGINE names no engine');
    return;
  }
  await mkdir(folder, { recursive: true });
  const stage = await buildStage();
  const [startApp, startEmpty] = [
    await buildApp(engine, 'app', stage),
    await buildApp(engine, 'empty', stage),
  ];
  const starts: Record<Name, Start>[] = [];
  for (let round = 0; round <= rounds; round += 1)
    starts.push({ app: await startApp(), empty: await startEmpty() });
  const compare = (name: string, atMost: number, of: (start: Start) => number | undefined) => {
    const valuesOf = (which: Name) => starts.slice(1).map((start) => of(start[which]) ?? Number.NaN);
    const [ours, theirs] = [valuesOf('app'), valuesOf('empty')];
    const detail = `${inWords(ours)}, empty app ${inWords(theirs)}`;
    tell(name, bestOf(ours) / bestOf(theirs), 'times as much', { atMost }, detail);
  };
  compare('on phones, modules to the first page', 2, ({ modules }) => modules[0]);
  compare('on phones, modules to all that it begins with', 3, ({ modules }) => modules.at(-1));
  compare('on phones, ms of work to all that it begins with', 5, ({ work }) => work);
};
