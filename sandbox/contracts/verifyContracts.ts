// Checks requests and responses of the sandbox against the contracts.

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

/** File to which differences are appended, one per line. `sort FILE | uniq -c | sort -rn` counts them. */
const differencesFile = process.env.SANDBOX_DIFFERENCES;

/** "{a|b}" matches one of these values, "{id}" any part of a path. */
const toPattern = (path: string) =>
  path
    .replaceAll('.', String.raw`\.`)
    .replace(/\{(.*?)\}/g, (_all, alternatives) =>
      alternatives.includes('|') ? `(?:${alternatives})` : '[^/]+',
    );

// Rows for single bot types come before those for all types, as the first match applies.
const allRows: Rows = {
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
/** Ids that the app adds to changes of bots, to find them after a lost response. The real servers may not support them. */
const clientIds = 'client_order_id?:ownId unique_id?:ownId';
/** Adds fields to each form of a body. " / " separates forms, except within brackets, where it separates those of a field. */
const addToForms = (body: string, fields: string) => {
  let depth = 0;
  const forms = body.replace(/[[{\]}]| \/ /g, (symbol) => {
    if (symbol === ' / ') return depth === 0 ? ` ${fields}${symbol}` : symbol;
    depth += /[[{]/.test(symbol) ? 1 : -1;
    return symbol;
  });
  return `${forms} ${fields}`.trim();
};
const hasClientIds = (address: string) => /^(POST|PATCH) (TRADE_|tradingBotApiHost)/.test(address);

// For the notation of the rows, see `row.ts`. `by` are the accepted tokens, `gives` the fields of the response. For sockets,
// `gives` are the fields of the app's messages, `pushes` those of the server's. Parts that are undefined aren't checked.
const parsedRows = Object.entries(allRows).map(([address, row]) => {
  const [pathAndChannel = '', addressFields = ''] = address.split(/\?(.*)/);
  const [path = '', channel = ''] = pathAndChannel.split('#');
  const [by, requestLine, gives, pushes] = row === 'assumed' ? [[]] : row;
  const hasBody = /^(POST|PUT|PATCH) /.test(pathAndChannel);
  // A body that is a list can't contain the id, so it is in the query.
  const isList = requestLine?.startsWith('[') ?? false;
  const [queryIds, bodyIds] = hasClientIds(pathAndChannel)
    ? isList
      ? [clientIds, '']
      : ['', clientIds]
    : ['', ''];
  return {
    pattern: new RegExp(`^${toPattern(path)}(#${toPattern(channel)})?$`),
    by: [by].flat() as string[],
    // For changes, the row describes the body, and the address the query.
    query: hasBody && row !== 'assumed' ? `${addressFields.replaceAll('&', ' ')} ${queryIds}` : requestLine,
    body: hasBody && requestLine !== undefined ? addToForms(requestLine, bodyIds) : undefined,
    gives,
    pushes,
  };
});
/** Hosts with rows. Their requests are rejected if they don't match one. */
const hosts = new Set(Object.keys(allRows).map((address) => address.split(/[ /?#]/)[1]));
export const rowOf = (address: string) => parsedRows.find(({ pattern }) => pattern.test(address));

/** Names of token combinations. A key lists the kinds in the order of the header. Missing tokens leave their place empty. */
const tokenNames: Record<string, string> = {
  '': 'None',
  access: 'Access',
  spot: 'Spot',
  trader: 'Trader',
  'access|spot|': 'AccessAndSpot',
  'access|spot||': 'AccessAndSpot',
  'access|||trader': 'AccessAndTrader',
  'access|spot|swap|trader': 'FullToken',
  // Users without a futures account have no trader token.
  'access|spot|swap|': 'FullToken',
};

/** Tokens and signature of a request, in the notation of the rows. */
const proofOf = (world: World, { headers }: FastifyRequest) => {
  const { authorization = '', signature } = headers;
  const tokens = authorization.replace(/^Bearer /, '').split('|');
  // `kindOfToken` returns undefined for access tokens, as it only finds trading tokens.
  const kinds = tokens.map((token) => token && (kindOfToken(world, token) ?? 'access')).join('|');
  const isBare = kinds !== '' && !authorization.startsWith('Bearer ');
  return `${isBare ? 'bare ' : ''}${tokenNames[kinds] ?? kinds}${signature ? ' signed' : ''}`;
};

/** Method, host setting and path, such as "GET TRADE_HOST/orders/". */
export const addressOf = ({ method, url, ws }: FastifyRequest) =>
  `${ws ? 'SOCKET' : method} ${url.slice(1).split('?', 1)[0]}`;
const isStrict = (address: string) => hosts.has(address.split(/[ /]/)[1]);

const reportDifferences = (address: string, faults: string[]) => {
  const maskedAddress = address.replace(/\/[^/]*\d{3}[^/]*/g, '/{id}');
  if (differencesFile)
    for (const fault of faults) appendFileSync(differencesFile, `${maskedAddress}: ${fault}\n`);
};

const faultsOf = (world: World, request: FastifyRequest): string[] => {
  const address = addressOf(request);
  const row = rowOf(address);
  // Unknown paths are reported by the 404 handler. The sandbox's own controls have no rows.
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

/** The data of a response, with or without an envelope. Undefined for errors. */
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

/** Reports differences of socket messages, but doesn't reject any. */
const checkMessages = (socket: WebSocket, address: string) => {
  const check = (text: string, direction: 'gives' | 'pushes') => {
    const message = parse(text);
    if (!message) return;
    const messageAddress = `${address}#${message.channel ?? message.action}`;
    const row = rowOf(messageAddress) ?? rowOf(address);
    reportDifferences(
      messageAddress,
      findFaults(row?.[direction], message, direction === 'gives' ? 'the app' : 'the server'),
    );
  };
  socket.on('message', (text) => check(String(text), 'gives'));
  const send = socket.send.bind(socket);
  socket.send = (text: string) => {
    check(text, 'pushes');
    send(text);
  };
};

/** Checks requests of the app and responses of the sandbox against the rows. */
export const verifyContracts = (app: FastifyInstance, world: World) => {
  app.addHook('preValidation', async (request, reply) => {
    const address = addressOf(request);
    const faults = faultsOf(world, request);
    reportDifferences(address, faults);
    if (faults.length === 0 || !isStrict(address)) return;
    // Servers treat a missing token like an expired one.
    if (faults[0]?.startsWith('comes with "None"')) return reply.send(fail(-10001, 'token expired'));
    const status = rowOf(address) ? 400 : 404;
    await reply.code(status).send(fail(status, `${address}: ${faults.join('; ')}`));
  });
  app.addHook('preSerialization', async (request, _reply, payload) => {
    const address = addressOf(request);
    const data = dataOf(payload);
    const faults = data === undefined ? [] : findFaults(rowOf(address)?.gives, data, 'reply');
    reportDifferences(address, faults);
    if (faults.length > 0 && isStrict(address)) throw new Error(`${address}: ${faults.join('; ')}`);
    return payload;
  });
  // Some tests start the services without websockets.
  if (differencesFile && app.hasDecorator('websocketServer'))
    app.websocketServer.on('connection', (socket, { url = '' }) =>
      checkMessages(socket, `SOCKET ${url.slice(1).split('?', 1)[0]}`),
    );
};
