// Starts the simulated exchange.

import compress from '@fastify/compress';
import cors from '@fastify/cors';
import websocket from '@fastify/websocket';
import fastify from 'fastify';
import { createResponseVariants } from './contracts/responseVariants';
import { verifyContracts } from './contracts/verifyContracts';
import { registerClientIds } from './core/clientIds';
import { type Clock, createClock } from './core/clock';
import { endConnectionsOnClose } from './core/connections';
import { delayResponses } from './core/delayResponses';
import { fail } from './core/envelope';
import { createFaults, type Faults } from './core/faults';
import { readRequests } from './core/requests';
import { registerServices } from './core/service';
import { openWithFirstToken } from './core/signedIn';
import { registerSwitches } from './core/switches';
import { serveWebApp } from './core/webApp';
import { type Exchange, exchangeOf } from './exchange/exchange';
import { createMarket } from './market/market';
import { services } from './services';

export interface SandboxOptions {
  /** By default any free port. */
  port?: number;
  /** The same seed gives the same prices at the same time. */
  seed?: number;
  /** Milliseconds. Default: the current time. */
  startTime?: number;
  /** Time passes only through `clock.shift`. */
  hasManualClock?: boolean;
  /** Folder of a built web app, to serve it from the sandbox's own address. */
  webRoot?: string;
  /** Address of the app if it runs elsewhere. Shared links lead there. */
  appOrigin?: string;
  /** Called with each sent code, or with the path of each sent link. */
  onCode?: (to: string, code: string) => void;
  /** Enables a first deposit for new accounts that request an address. Called with its coins, such as "1000 USDT". */
  onFirstDeposit?: (coins: string) => void;
}

export interface Sandbox {
  origin: string;
  clock: Clock;
  faults: Faults;
  /** Posts `to` to a switch under `/sandbox/`, such as "clock" or "price", which changes the state of the sandbox. */
  simulate: (name: string, to: object) => Promise<Response>;
  /** Multiplies the price of a coin. Resolves after the exchange has reacted, for example by executing orders. */
  movePrice: (coin: string, factor: number) => Promise<void>;
  /** State of the exchange, to compare it with what the app shows. */
  exchange: () => Exchange;
  close: () => Promise<void>;
}

const serviceNames = new Set(['sandbox', ...services.flatMap(({ hosts }) => hosts)]);
const isServicePath = (url: string) => serviceNames.has(url.split(/[/?]/, 2)[1] ?? '');

/** Starts a simulation of the exchange's servers, available only on this machine. */
export async function startSandbox(options: SandboxOptions = {}): Promise<Sandbox> {
  const {
    port = 0,
    seed = 1,
    startTime,
    hasManualClock,
    webRoot,
    appOrigin,
    onCode,
    onFirstDeposit,
  } = options;
  const clock = createClock(startTime, hasManualClock);
  const faults = createFaults();
  const world = { clock, market: createMarket(seed, clock.now()), appOrigin, onCode, onFirstDeposit };
  const app = fastify({
    forceCloseConnections: true,
    exposeHeadRoutes: false,
    ajv: { customOptions: { removeAdditional: false } },
  });

  // The hooks of these parts run in the order of registration.
  await app.register(cors, { origin: '*', methods: ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'], maxAge: 600 });
  await app.register(websocket);
  await app.register(compress);
  endConnectionsOnClose(app);
  delayResponses(app);
  readRequests(app);
  faults.register(app);
  // Changes responses for tests, such as ids into numbers. The contracts describe the original format, so ids in requests are
  // restored before the checks, and responses are changed after them (`register`).
  const responseVariants = createResponseVariants();
  responseVariants.readRequests(app);
  verifyContracts(app, world);

  registerSwitches(app, clock, faults);
  registerClientIds(app, world);
  responseVariants.register(app);
  await registerServices(app, world, services);

  if (webRoot) await serveWebApp(app, webRoot);
  app.setNotFoundHandler((request, reply) => {
    const isPage = request.method === 'GET' && request.headers.accept?.includes('text/html');
    if (webRoot && isPage && !isServicePath(request.url)) return reply.sendFile('index.html');
    return reply.code(404).send(fail(404, `The sandbox has no ${request.method} ${request.url}`));
  });

  try {
    const origin = await app.listen({ host: '127.0.0.1', port });
    // Creates the exchange when the app loads its trading token, as this can take longer than the timeout of later requests.
    openWithFirstToken(() => exchangeOf(world));
    const simulate = (name: string, to: object) =>
      fetch(`${origin}/sandbox/${name}`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(to),
      });
    const movePrice = async (coin: string, factor: number) => {
      await simulate('price', { coin, factor });
      // Milliseconds. The new price applies from the next second on.
      await simulate('clock', { shift: 2000 });
    };
    return {
      origin,
      clock,
      faults,
      simulate,
      movePrice,
      exchange: () => exchangeOf(world),
      close: () => app.close(),
    };
  } catch (error) {
    await app.close();
    const code = error instanceof Error && 'code' in error && error.code;
    if (code !== 'EADDRINUSE' && code !== 'EACCES' && code !== 'ERR_SOCKET_BAD_PORT') throw error;
    const problem = code === 'EADDRINUSE' ? 'is taken' : 'cannot be used';
    throw new Error(`Port ${port} ${problem}: set SANDBOX_PORT to another one.`, { cause: error });
  }
}
