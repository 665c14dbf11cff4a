import { watch } from 'node:fs/promises';
import { createServer as createSocket } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import { execa } from 'execa';
import { createServer } from 'vite';
import { environmentSecret } from '../sandbox/core/demoAccount';
import { bindDemoPhone, howToSignIn, playPast, printCode, printFirstDeposit } from '../sandbox/howToSignIn';
import { startSandbox } from '../sandbox/startSandbox';
import { generateTexts } from './texts';

// The app with hot reload, against the sandbox exchange: in a browser, and with `npm start phone` on phones, too.
// Settings: APP_PORT, SANDBOX_PORT, PHONE_PORT.

const portOf = (name: string, usual: number) => Number(process.env[name] ?? usual);

const isFree = (port: number) =>
  new Promise<boolean>((resolve) => {
    const socket = createSocket().once('error', () => resolve(false));
    socket.listen(port, '127.0.0.1', () => socket.close(() => resolve(true)));
  });

/** A text that is being written may be broken for a while: that is told, and the app goes on. */
const updateTexts = async () => {
  const { problems } = await generateTexts().catch((error: unknown) => ({ problems: [String(error)] }));
  if (problems.length) console.error(problems.join('\n'));
};

/** Code counts, too: it tells which texts a page needs. Saves that come together are one update. */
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

/** What phones load the app from. */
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
    // Links that open the app lead to this one.
    EXPO_PUBLIC_LINK_HOST: `http://localhost:${appPort}`,
    EXPO_PUBLIC_SOCIAL_CALLBACK: `${sandbox.origin}/shortLinkHost/sl/download`,
    EXPO_PUBLIC_ENVIRONMENT_SECRET: environmentSecret,
    EXPO_PUBLIC_SUPPORT_CHAT_KEY: 'sandbox',
    EXPO_PUBLIC_SUPPORT_CHAT_SCRIPT: `${sandbox.origin}/webHost/help-desk/widget.js`,
  });
  const server = await createServer({ logLevel: 'warn', server: { port: appPort, strictPort: true } });
  await server.listen();
  playPast(sandbox);
  void watchTexts();
  if (process.argv.includes('phone')) void servePhones(phonePort);
  console.log(`\n  The app is ready: http://localhost:${appPort}\n${howToSignIn(sandbox.origin)}\n`);
}

start().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
