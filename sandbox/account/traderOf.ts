// Simulates how trading services identify the user of a request.

import { createHmac } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import type { World } from '../core/service';
import type { Account } from './accounts';
import { RejectedRequestError } from './RejectedRequestError';
import { accountOf } from './signIns';
import { findTradingToken, validTradingTokens } from './tradingTokens';

/** Tokens of a request by position: access (the sign-in), then spot, swap and trader (see `TradingKind`). Empty if unused. */
export const tokensOf = ({ headers }: FastifyRequest): string[] =>
  (headers.authorization ?? '').replace(/^Bearer /, '').split('|');

export const signatureOf = (text: string, secret: string) =>
  createHmac('sha256', secret).update(text).digest('base64');

/**
 * Finds the trading token whose secret signed the request's method, path, body and time. The request need not contain the
 * token itself.
 */
export const signerOf = (world: World, request: FastifyRequest) => {
  const { method, url, sentText, headers } = request;
  const text = `${method}${url}${sentText}${String(headers.timestamp)}`;
  return validTradingTokens(world).find(({ secret }) => signatureOf(text, secret) === headers.signature);
};

/**
 * Finds the user of a request. Rejects it unless all its tokens, and its signature if it has one, belong to the same user.
 * `expired`: the service's own error code for expired tokens.
 */
export const traderOf = (world: World, request: FastifyRequest, expired = -10001): Account => {
  const owners = tokensOf(request)
    .filter(Boolean)
    .map((token) => findTradingToken(world, token)?.account ?? accountOf(world, token));
  const [account] = owners;
  if (!account || owners.some((owner) => owner !== account))
    throw new RejectedRequestError(expired, 'token expired');
  if (request.headers.signature !== undefined && signerOf(world, request)?.account !== account)
    throw new RejectedRequestError(-1022, 'wrong signature');
  return account;
};
