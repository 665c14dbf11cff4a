// Checks requests and responses of the sandbox against the contracts.

import { appendFileSync } from 'node:fs';
import type { WebSocket } from '@fastify/websocket';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { kindOfToken } from '../account/tradingTokens';
import { fail } from '../core/envelope';
import type { World } from '../core/service';
import { findContract, hasContracts } from './findContract';
import { findFaults } from './findFaults';

/** File to which differences are appended, one per line. `sort FILE | uniq -c | sort -rn` counts them. */
const differencesFile = process.env.SANDBOX_DIFFERENCES;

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

/** Tokens and signature of a request, as contracts name them. */
const proofOf = (world: World, { headers }: FastifyRequest) => {
  const { authorization = '', signature } = headers;
  const tokens = authorization.replace(/^Bearer /, '').split('|');
  // `kindOfToken` returns undefined for access tokens, as it only finds trading tokens.
  const kinds = tokens.map((token) => token && (kindOfToken(world, token) ?? 'access')).join('|');
  const isBare = kinds !== '' && !authorization.startsWith('Bearer ');
  return `${tokenNames[kinds] ?? kinds}${isBare ? ' without Bearer' : ''}${signature ? ' signed' : ''}`;
};

/** Method, host setting and path, such as "GET TRADE_HOST/orders/". */
export const addressOf = ({ method, url, ws }: FastifyRequest) =>
  `${ws ? 'SOCKET' : method} ${url.slice(1).split('?', 1)[0]}`;

const reportDifferences = (address: string, faults: string[]) => {
  const maskedAddress = address.replace(/\/[^/]*\d{3}[^/]*/g, '/{id}');
  if (differencesFile)
    for (const fault of faults) appendFileSync(differencesFile, `${maskedAddress}: ${fault}\n`);
};

const faultsOf = (world: World, request: FastifyRequest): string[] => {
  const address = addressOf(request);
  const contract = findContract(address);
  // Unknown paths are reported by the 404 handler. The sandbox's own controls have no contracts.
  if (!contract)
    return request.is404 || request.url.startsWith('/sandbox/')
      ? []
      : ['sandbox/contracts has no entry for this address'];
  const { tokens, query, body } = contract;
  const proof = proofOf(world, request);
  const isAccepted = tokens.length === 0 || tokens.some((accepted) => accepted === proof);
  return [
    ...(isAccepted ? [] : [`comes with "${proof}", not "${tokens.join('" or "')}"`]),
    ...findFaults(query, request.query, 'query'),
    ...findFaults(body, request.body ?? {}, 'body'),
  ];
};

/** The data of a response, with or without an envelope. Undefined for errors. */
const dataOf = (payload: unknown) => {
  const { code = 0, data = payload } = (payload ?? {}) as { code?: unknown; data?: unknown };
  return code === 0 ? data : undefined;
};

export const parse = (json: string): { channel?: string; action?: string } | undefined => {
  try {
    return JSON.parse(json);
  } catch {
    return undefined;
  }
};

/** Reports differences of socket messages, but doesn't reject any. */
const checkMessages = (socket: WebSocket, address: string) => {
  const check = (json: string, sender: 'the app' | 'the server') => {
    const message = parse(json);
    if (!message) return;
    const messageAddress = `${address}#${message.channel ?? message.action}`;
    const contract = findContract(messageAddress) ?? findContract(address);
    const type = sender === 'the app' ? contract?.appMessages : contract?.serverMessages;
    reportDifferences(messageAddress, findFaults(type, message, sender));
  };
  socket.on('message', (json) => check(String(json), 'the app'));
  const send = socket.send.bind(socket);
  socket.send = (json: string) => {
    check(json, 'the server');
    send(json);
  };
};

/** Checks requests of the app and responses of the sandbox against the contracts. */
export const verifyContracts = (app: FastifyInstance, world: World) => {
  app.addHook('preValidation', async (request, reply) => {
    const address = addressOf(request);
    const faults = faultsOf(world, request);
    reportDifferences(address, faults);
    if (faults.length === 0 || !hasContracts(address)) return;
    // Servers treat a missing token like an expired one.
    if (faults[0]?.startsWith('comes with "None"')) return reply.send(fail(-10001, 'token expired'));
    const status = findContract(address) ? 400 : 404;
    await reply.code(status).send(fail(status, `${address}: ${faults.join('; ')}`));
  });
  app.addHook('preSerialization', async (request, _reply, payload) => {
    const address = addressOf(request);
    const data = dataOf(payload);
    const faults = data === undefined ? [] : findFaults(findContract(address)?.response, data, 'reply');
    reportDifferences(address, faults);
    if (faults.length > 0 && hasContracts(address)) throw new Error(`${address}: ${faults.join('; ')}`);
    return payload;
  });
  // Some tests start the services without websockets.
  if (differencesFile && app.hasDecorator('websocketServer'))
    app.websocketServer.on('connection', (socket, { url = '' }) =>
      checkMessages(socket, `SOCKET ${url.slice(1).split('?', 1)[0]}`),
    );
};
