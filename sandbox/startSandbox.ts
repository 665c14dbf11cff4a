import compress from '@fastify/compress';
import cors from '@fastify/cors';
import websocket from '@fastify/websocket';
import fastify from 'fastify';
import { createOtherAnswers } from './contracts/otherAnswers';
import { verifyContracts } from './contracts/verifyContracts';
import { answerLate } from './core/answerLate';
import { type Clock, createClock } from './core/clock';
import { endConnectionsOnClose } from './core/connections';
import { fail } from './core/envelope';
import { createFaults, type Faults } from './core/faults';
import { registerOwnIds } from './core/ownIds';
import { readRequests } from './core/requests';
import { serve } from './core/service';
import { openWithFirstToken } from './core/signedIn';
import { registerSwitches } from './core/switches';
import { serveWebApp } from './core/webApp';
import { type Exchange, exchangeOf } from './exchange/exchange';
import { createMarket } from './market/market';
import { services } from './services';

export interface SandboxOptions {
  /** Any free port when left out. */
  port?: number;
  /** The same seed gives the same prices at the same time. */
  seed?: number;
  startTime?: number;
  /** A built web app to serve beside the services, so that it finds them at its own address. */
  webRoot?: string;
  /** Where the app answers instead: links that users share lead there. */
  appOrigin?: string;
  /** Hears of each code, and of the path of each link, as it is sent. */
  onCode?: (to: string, code: string) => void;
  /** With it, each new account is sent coins as soon as it asks for an address. Hears of them: "1000 USDT". */
  onFirstDeposit?: (coins: string) => void;
}

export interface Sandbox {
  origin: string;
  clock: Clock;
  faults: Faults;
  /** Sets one of the switches under `/sandbox/`. */
  turn: (name: string, to: object) => Promise<Response>;
  /** Who has and does what: whatever the app shows can be held against it. */
  exchange: () => Exchange;
  close: () => Promise<void>;
}

const serviceNames = new Set(['sandbox', ...services.flatMap(({ hosts }) => hosts)]);
const isServicePath = (url: string) => serviceNames.has(url.split(/[/?]/, 2)[1] ?? '');

/** Starts the exchange's servers in small, on this machine only. */
export async function startSandbox(options: SandboxOptions = {}): Promise<Sandbox> {
  const { port = 0, seed = 1, startTime, webRoot, appOrigin, onCode, onFirstDeposit } = options;
  const clock = createClock(startTime);
  const faults = createFaults();
  const world = { clock, market: createMarket(seed, clock.now()), appOrigin, onCode, onFirstDeposit };
  const app = fastify({
    forceCloseConnections: true,
    exposeHeadRoutes: false,
    ajv: { customOptions: { removeAdditional: false } },
  });

  await app.register(cors, { origin: '*', methods: ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'], maxAge: 600 });
  await app.register(websocket);
  await app.register(compress);
  endConnectionsOnClose(app);
  answerLate(app);
  readRequests(app);
  faults.register(app);
  const otherAnswers = createOtherAnswers();
  otherAnswers.readRequests(app);
  verifyContracts(app, world);

  registerSwitches(app, clock, faults);
  registerOwnIds(app, world);
  otherAnswers.register(app);
  await serve(app, world, services);

  if (webRoot) await serveWebApp(app, webRoot);
  app.setNotFoundHandler((request, reply) => {
    const isPage = request.method === 'GET' && request.headers.accept?.includes('text/html');
    if (webRoot && isPage && !isServicePath(request.url)) return reply.sendFile('index.html');
    return reply.code(404).send(fail(404, `The sandbox has no ${request.method} ${request.url}`));
  });

  try {
    const origin = await app.listen({ host: '127.0.0.1', port });
    openWithFirstToken(() => exchangeOf(world));
    const turn = (name: string, to: object) =>
      fetch(`${origin}/sandbox/${name}`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(to),
      });
    return { origin, clock, faults, turn, exchange: () => exchangeOf(world), close: () => app.close() };
  } catch (error) {
    await app.close();
    const code = error instanceof Error && 'code' in error && error.code;
    if (code !== 'EADDRINUSE' && code !== 'EACCES' && code !== 'ERR_SOCKET_BAD_PORT') throw error;
    const problem = code === 'EADDRINUSE' ? 'is taken' : 'cannot be used';
    throw new Error(`Port ${port} ${problem}: set SANDBOX_PORT to another one.`, { cause: error });
  }
}
