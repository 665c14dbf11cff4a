import { watch } from 'node:fs/promises';
import { createServer } from 'node:net';
import { createInterface } from 'node:readline';
import { setTimeout as wait } from 'node:timers/promises';
import { execa } from 'execa';
import { environmentSecret } from '../sandbox/core/demoAccount';
import { howToSignIn } from '../sandbox/howToSignIn';
import { startSandbox } from '../sandbox/startSandbox';
import { generateTexts } from './texts';

// The app with hot reload, against the sandbox exchange. Settings: APP_PORT, SANDBOX_PORT.

const appPort = Number(process.env.APP_PORT ?? 8081);
const sandboxPort = Number(process.env.SANDBOX_PORT ?? 8090);
const address = `http://localhost:${appPort}`;

const isFree = (port: number) =>
  new Promise<boolean>((resolve) => {
    const server = createServer().once('error', () => resolve(false));
    server.listen(port, '127.0.0.1', () => server.close(() => resolve(true)));
  });

const startDevServer = (serverOrigin: string) => {
  const server = execa(
    'node',
    ['node_modules/expo/bin/cli', 'start', '--localhost', '--port', String(appPort)],
    {
      stdin: 'ignore',
      all: true,
      buffer: false,
      reject: false,
      env: {
        EXPO_PUBLIC_SERVER_ORIGIN: serverOrigin,
        EXPO_PUBLIC_ENVIRONMENT_SECRET: environmentSecret,
        EXPO_NO_TYPESCRIPT_SETUP: '1',
        EXPO_NO_TELEMETRY: '1',
        EXPO_OFFLINE: '1',
        BROWSER: 'none',
      },
    },
  );
  // Its greetings are ours to give; what it says of the code is not.
  const greetings = /^$|Starting|Waiting on|Logs for|React Compiler|TypeScript setup|root directory|DevTools/;
  createInterface({ input: server.all }).on('line', (line) => {
    if (!greetings.test(line)) console.log(line);
  });
  return server;
};

/** Waits until the first page has been built, so that the address opens at once. */
const isReady = async () => {
  const page = await fetch(address).then(
    (reply) => reply.text(),
    () => undefined,
  );
  const script = page?.match(/src="(.*?)"/)?.[1];
  if (script) await fetch(new URL(script.replaceAll('&amp;', '&'), address)).then((reply) => reply.text());
  return script !== undefined;
};

/** A text that is being written may be broken for a while: that is told, and the app goes on. */
const updateTexts = async () => {
  const { problems } = await generateTexts().catch((error: unknown) => ({ problems: [String(error)] }));
  if (problems.length) console.error(problems.join('\n'));
};

/** One update at a time, since one save is often several events. */
const watchTexts = async () => {
  for await (const { filename } of watch('src', { recursive: true }))
    if (filename && /(^|[\\/])texts[\\/][\w-]+\.json$/.test(filename)) await updateTexts();
};

async function start() {
  if (!(await isFree(appPort))) throw new Error(`Port ${appPort} is taken: set APP_PORT to another one.`);
  await updateTexts();
  const sandbox = await startSandbox({ port: sandboxPort });
  const devServer = startDevServer(sandbox.origin);
  const stop = () => devServer.kill('SIGTERM');
  for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, stop);
  void watchTexts();

  const hasStopped = () => devServer.exitCode !== null || devServer.signalCode !== null;
  while (!hasStopped() && !(await isReady())) await wait(200);
  if (!hasStopped()) console.log(`\n  The app is ready: ${address}\n${howToSignIn(sandbox.origin)}\n`);
  const { exitCode, isTerminated } = await devServer;
  await sandbox.close();
  process.exit(isTerminated ? 0 : exitCode);
}

start().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
