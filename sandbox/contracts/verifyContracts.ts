import { appendFileSync } from 'node:fs';
import type { WebSocket } from '@fastify/websocket';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { kindOfToken } from '../account/tradingTokens';
import { fail } from '../core/envelope';
import type { World } from '../core/service';
import { account } from './account';
import { card } from './card';
import { community } from './community';
import { dual } from './dual';
import { earn } from './earn';
import { findFaults } from './fields';
import { home } from './home';
import { market } from './market';
import { newerBots } from './newerBots';
import { olderBots } from './olderBots';
import { onchain } from './onchain';
import { onchainMarket } from './onchainMarket';
import { published } from './published';
import { rebates } from './rebates';
import { rewards } from './rewards';
import type { Rows } from './row';
import { signals } from './signals';
import { trading } from './trading';
import { wallet } from './wallet';

/** Where differences are told, a line each time: `sort FILE | uniq -c | sort -rn` counts them. */
const file = process.env.SANDBOX_DIFFERENCES;

const toPattern = (path: string) =>
  path
    .replaceAll('.', String.raw`\.`)
    .replace(/\{(.*?)\}/g, (_all, names) => (names.includes('|') ? `(?:${names})` : '[^/]+'));

// Rows of single bots come before those of all.
const rows: Rows = {
  ...rewards,
  ...trading,
  ...newerBots,
  ...olderBots,
  ...market,
  ...dual,
  ...earn,
  ...wallet,
  ...community,
  ...published,
  ...signals,
  ...rebates,
  ...home,
  ...card,
  ...onchain,
  ...onchainMarket,
  ...account,
};
/**
 * How the app marks what it changes of a bot, to find it again when the answer is lost. Nobody has settled that these
 * servers know such an id.
 */
const mark = 'client_order_id?:ownId unique_id?:ownId';
/** Gives each form of a body some more fields. */
const addToForms = (body: string, fields: string) => {
  let depth = 0;
  const forms = body.replace(/[[{\]}]| \/ /g, (sign) => {
    if (sign === ' / ') return depth === 0 ? ` ${fields}${sign}` : sign;
    depth += /[[{]/.test(sign) ? 1 : -1;
    return sign;
  });
  return `${forms} ${fields}`.trim();
};
const isMarked = (place: string) => /^(POST|PATCH) (TRADE_|tradingBotApiHost)/.test(place);

const table = Object.entries(rows).map(([address, row]) => {
  const [place = '', inAddress = ''] = address.split(/\?(.*)/);
  const [path = '', channel = ''] = place.split('#');
  const [by, asks, gives, pushes] = row === 'chosen' ? [[]] : row;
  const hasBody = /^(POST|PUT|PATCH) /.test(place);
  // A list has no room for a mark.
  const isList = asks?.startsWith('[') ?? false;
  const [inQuery, inBody] = isMarked(place) ? (isList ? [mark, ''] : ['', mark]) : ['', ''];
  return {
    pattern: new RegExp(`^${toPattern(path)}(#${toPattern(channel)})?$`),
    by: [by].flat() as string[],
    query: hasBody && row !== 'chosen' ? `${inAddress.replaceAll('&', ' ')} ${inQuery}` : asks,
    body: hasBody && asks !== undefined ? addToForms(asks, inBody) : undefined,
    gives,
    pushes,
  };
});
/** Who has rows refuses what differs from them, and addresses without one. */
const hosts = new Set(Object.keys(rows).map((address) => address.split(/[ /?#]/)[1]));
export const rowOf = (address: string) => table.find(({ pattern }) => pattern.test(address));

/** What travels along, by its name. Who has no futures account has no token for it. */
const tokenNames: Record<string, string> = {
  '': 'None',
  access: 'Access',
  spot: 'Spot',
  trader: 'Trader',
  'access|spot|': 'AccessAndSpot',
  'access|spot||': 'AccessAndSpot',
  'access|||trader': 'AccessAndTrader',
  'access|spot|swap|trader': 'FullToken',
  'access|spot|swap|': 'FullToken',
};

/** How a request proves who asks, in the words of the rows. */
const proofOf = (world: World, { headers }: FastifyRequest) => {
  const { authorization = '', signature } = headers;
  const tokens = authorization.replace(/^Bearer /, '').split('|');
  const kinds = tokens.map((token) => token && (kindOfToken(world, token) ?? 'access')).join('|');
  const isBare = kinds !== '' && !authorization.startsWith('Bearer ');
  return `${isBare ? 'bare ' : ''}${tokenNames[kinds] ?? kinds}${signature ? ' signed' : ''}`;
};

export const addressOf = ({ method, url, ws }: FastifyRequest) =>
  `${ws ? 'SOCKET' : method} ${url.slice(1).split('?', 1)[0]}`;
const isRefusing = (address: string) => hosts.has(address.split(/[ /]/)[1]);

const tell = (address: string, faults: string[]) => {
  const place = address.replace(/\/[^/]*\d{3}[^/]*/g, '/{id}');
  if (file) for (const fault of faults) appendFileSync(file, `${place}: ${fault}\n`);
};

const faultsOf = (world: World, request: FastifyRequest): string[] => {
  const address = addressOf(request);
  const row = rowOf(address);
  // What the sandbox itself doesn't know is told so by its last handler; its own switches are no server's.
  if (!row)
    return request.is404 || request.url.startsWith('/sandbox/')
      ? []
      : ['sandbox/contracts has no row for this address'];
  const { by, query, body } = row;
  const proof = proofOf(world, request);
  return [
    ...(by.length > 0 && !by.includes(proof) ? [`comes with "${proof}", not "${by.join('" or "')}"`] : []),
    ...findFaults(
      query === undefined ? query : `${query} client_id? os? version? lang?`,
      request.query,
      'query',
    ),
    ...findFaults(body, request.body ?? {}, 'body'),
  ];
};

/** The data of an answer, however it is wrapped. Refusals have none. */
const dataOf = (payload: unknown) => {
  const { code = 0, data = payload } = (payload ?? {}) as { code?: unknown; data?: unknown };
  return code === 0 ? data : undefined;
};

export const parse = (text: string): { channel?: string; action?: string } | undefined => {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
};

const watch = (socket: WebSocket, address: string) => {
  const check = (text: string, side: 'gives' | 'pushes') => {
    const message = parse(text);
    if (!message) return;
    const place = `${address}#${message.channel ?? message.action}`;
    const row = rowOf(place) ?? rowOf(address);
    tell(place, findFaults(row?.[side], message, side === 'gives' ? 'the app' : 'the server'));
  };
  socket.on('message', (text) => check(String(text), 'gives'));
  const send = socket.send.bind(socket);
  socket.send = (text: string) => {
    check(text, 'pushes');
    send(text);
  };
};

/** Compares what the app asks, and what it is answered, with the rows. */
export const verifyContracts = (app: FastifyInstance, world: World) => {
  app.addHook('preValidation', async (request, reply) => {
    const address = addressOf(request);
    const faults = faultsOf(world, request);
    tell(address, faults);
    if (faults.length === 0 || !isRefusing(address)) return;
    // To the servers, no token is one that has run out.
    if (faults[0]?.startsWith('comes with "None"')) return reply.send(fail(-10001, 'token expired'));
    const status = rowOf(address) ? 400 : 404;
    await reply.code(status).send(fail(status, `${address}: ${faults.join('; ')}`));
  });
  app.addHook('preSerialization', async (request, _reply, payload) => {
    const address = addressOf(request);
    const data = dataOf(payload);
    const faults = data === undefined ? [] : findFaults(rowOf(address)?.gives, data, 'reply');
    tell(address, faults);
    if (faults.length > 0 && isRefusing(address)) throw new Error(`${address}: ${faults.join('; ')}`);
    return payload;
  });
  // Some tests ask without a line, and then nobody listens for sockets.
  if (file && app.hasDecorator('websocketServer'))
    app.websocketServer.on('connection', (socket, { url = '' }) =>
      watch(socket, `SOCKET ${url.slice(1).split('?', 1)[0]}`),
    );
};
