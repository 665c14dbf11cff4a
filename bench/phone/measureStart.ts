import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { execa } from 'execa';
import { build } from 'vite';
import { buildSettings } from '../../phone/buildSettings';
import { readExpoModules } from '../../phone/expoModules';
import { tell } from '../tell';
import { bestOf } from '../timesOf';

const folder = 'dist/bench/phone';
const rounds = 9;

/** The page's own name, and what it begins with. */
const apps = {
  app: { entry: 'index.ts', texts: ['Velkor', 'Create an account'] },
  empty: { entry: 'bench/emptyApp/index.tsx', texts: ['Empty'] },
};
type Name = keyof typeof apps;

interface Start {
  /** In ms. */
  time: number;
  /** How many have run. */
  modules: number;
}

/** What stands in for the phone's native half, and what measures. */
const buildStage = async () => {
  const result = await build({
    configFile: false,
    logLevel: 'error',
    build: {
      write: false,
      target: 'es2022',
      lib: { entry: 'bench/phone/measurements.ts', formats: ['iife'], name: 'stage' },
    },
  });
  const [file] = [result].flat().flatMap((output) => ('output' in output ? output.output : []));
  if (file?.type !== 'chunk') throw new Error('The stage was not built.');
  const setup = {
    isIPhone: false,
    locale: 'en-US',
    isRightToLeft: false,
    screen: { width: 412, height: 892 },
    expoModules: await readExpoModules(),
    manifest: JSON.parse(await readFile('app.json', 'utf8')).expo,
  };
  return `globalThis.phoneSetup = ${JSON.stringify(setup)};\n(() => { ${file.code} })();`;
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
  return async (): Promise<Start[]> => {
    const { stdout } = await execa(engine, ['-b', code]);
    const lines = stdout.split('\n');
    if (lines.length !== texts.length) throw new Error(`${name}: ${stdout}`);
    return lines.map((line) => JSON.parse(line));
  };
};

const inWords = (values: number[]) => `${bestOf(values)} (up to ${Math.max(...values)})`;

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
  const starts: { frame: Start; page: Start; empty: Start }[] = [];
  for (let round = 0; round <= rounds; round += 1) {
    const [[frame, page], [empty]] = [await startApp(), await startEmpty()];
    if (frame && page && empty) starts.push({ frame, page, empty });
  }
  const compare = (name: string, part: 'frame' | 'page', key: keyof Start, atMost: number) => {
    const of = (which: 'frame' | 'page' | 'empty') => starts.slice(1).map((start) => start[which][key]);
    const [ours, theirs] = [of(part), of('empty')];
    const detail = `${inWords(ours)}, empty app ${inWords(theirs)}`;
    tell(name, bestOf(ours) / bestOf(theirs), 'times as much', { atMost }, detail);
  };
  compare('on phones, ms to the first page', 'frame', 'time', 3);
  compare('on phones, modules to the first page', 'frame', 'modules', 2);
  compare('on phones, ms to all that it begins with', 'page', 'time', 6);
  compare('on phones, modules to all that it begins with', 'page', 'modules', 3);
};
