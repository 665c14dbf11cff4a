import { watch } from 'node:fs/promises';
import { createServer as createSocket } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import { execa } from 'execa';
import { createServer } from 'vite';
import { environmentSecret } from '../sandbox/core/demoAccount';
import {
  bindDemoPhone,
  createDemoHistory,
  howToSignIn,
  printCode,
  printFirstDeposit,
} from '../sandbox/howToSignIn';
import { startSandbox } from '../sandbox/startSandbox';
import { generateTexts } from './texts';

// Starts the app with hot reload, and the sandbox exchange. `npm start phone` also serves phones.
// Settings: APP_PORT, SANDBOX_PORT, PHONE_PORT.

const portOf = (name: string, defaultPort: number) => Number(process.env[name] ?? defaultPort);

const isFree = (port: number) =>
  new Promise<boolean>((resolve) => {
    const socket = createSocket().once('error', () => resolve(false));
    socket.listen(port, '127.0.0.1', () => socket.close(() => resolve(true)));
  });

/** Generates the app's translations. Prints errors and continues, as files may be incomplete while they are edited. */
const updateTexts = async () => {
  const { problems } = await generateTexts().catch((error: unknown) => ({ problems: [String(error)] }));
  if (problems.length) console.error(problems.join('\n'));
};

/** Updates the translations. Also watches code, which determines the texts of each page. Changes within 100 ms are one update. */
const watchTexts = async () => {
  let last = Promise.resolve();
  let isDue = false;
  const update = async () => {
    await wait(100);
    isDue = false;
    await updateTexts();
  };
  for await (const { filename } of watch('src', { recursive: true })) {
    if (isDue || !filename || !/\.(json|tsx?)$/.test(filename) || filename.includes('generated')) continue;
    isDue = true;
    last = last.then(update);
  }
};

/** Serves the bundle to phones. */
const servePhones = (port: number) =>
  execa('expo', ['start', '--localhost', '--port', String(port)], {
    preferLocal: true,
    stdio: ['ignore', 'inherit', 'inherit'],
    reject: false,
    env: { EXPO_NO_TYPESCRIPT_SETUP: '1', EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1' },
  });

async function start() {
  const [appPort, phonePort] = [portOf('APP_PORT', 8080), portOf('PHONE_PORT', 8081)];
  if (!(await isFree(appPort))) throw new Error(`Port ${appPort} is taken: set APP_PORT to another one.`);
  await updateTexts();
  const sandbox = await startSandbox({
    port: portOf('SANDBOX_PORT', 8090),
    appOrigin: `http://localhost:${appPort}`,
    onCode: printCode,
    onFirstDeposit: printFirstDeposit,
  });
  await bindDemoPhone(sandbox.origin);
  Object.assign(process.env, {
    EXPO_PUBLIC_SERVER_ORIGIN: sandbox.origin,
    // Links to the app open this server.
    EXPO_PUBLIC_LINK_HOST: `http://localhost:${appPort}`,
    EXPO_PUBLIC_SOCIAL_CALLBACK: `${sandbox.origin}/shortLinkHost/sl/download`,
    EXPO_PUBLIC_ENVIRONMENT_SECRET: environmentSecret,
    EXPO_PUBLIC_SUPPORT_CHAT_KEY: 'sandbox',
    EXPO_PUBLIC_SUPPORT_CHAT_SCRIPT: `${sandbox.origin}/webHost/help-desk/widget.js`,
  });
  const server = await createServer({ logLevel: 'warn', server: { port: appPort, strictPort: true } });
  await server.listen();
  createDemoHistory(sandbox);
  void watchTexts();
  if (process.argv.includes('phone')) void servePhones(phonePort);
  console.log(`\n  The app is ready: http://localhost:${appPort}\n${howToSignIn(sandbox.origin)}\n`);
}

start().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
