import { createHmac } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import type { World } from '../core/service';
import type { Account } from './accounts';
import { Refusal } from './Refusal';
import { accountOf } from './signIns';
import { findTradingToken, validTradingTokens } from './tradingTokens';

/** A request may carry several tokens, in places of which unused ones stay empty. */
export const tokensOf = ({ headers }: FastifyRequest): string[] =>
  (headers.authorization ?? '').replace(/^Bearer /, '').split('|');

export const signatureOf = (text: string, secret: string) =>
  createHmac('sha256', secret).update(text).digest('base64');

/**
 * The token whose secret has signed the request, over its method, path, body and time; none when a byte is wrong. The
 * token itself need not travel along.
 */
export const signerOf = (world: World, request: FastifyRequest) => {
  const { method, url, sentText, headers } = request;
  const text = `${method}${url}${sentText}${String(headers.timestamp)}`;
  return validTradingTokens(world).find(({ secret }) => signatureOf(text, secret) === headers.signature);
};

interface Demands {
  /** The service's own code for a token that has expired. */
  expired?: number;
  /** Only signed requests count. A signature that is there must be right in any case. */
  isSigned?: boolean;
}

/** Whose request it is. All tokens that it carries must be that user's, and valid. */
export const traderOf = (
  world: World,
  request: FastifyRequest,
  { expired = -10001, isSigned = request.headers.signature !== undefined }: Demands = {},
): Account => {
  const owners = tokensOf(request)
    .filter(Boolean)
    .map((token) => findTradingToken(world, token)?.account ?? accountOf(world, token));
  const [account] = owners;
  if (!account || owners.some((owner) => owner !== account)) throw new Refusal(expired, 'token expired');
  if (isSigned && signerOf(world, request)?.account !== account) throw new Refusal(-1022, 'wrong signature');
  return account;
};
