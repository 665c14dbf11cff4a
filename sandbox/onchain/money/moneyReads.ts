// Simulates the endpoints for the balances of on-chain wallets.

import { formatMoney } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { isJsonObject, type JsonObject } from '../../market/wire';
import { type ChainToken, eth, requireToken, tokenAt, tokenFace } from '../tokens';
import { listedFor, type RowOrder, rowsOf, rowToWire, tokenVisibilityIn, walletToWire } from './holdings';

/**
 * Reads take their input from `query`, while `chooseTokens` takes it from `body`. What a handler
 * returns is the plain response.
 */
type Handler = (context: RequestContext) => unknown;

/** Returns one page, and the cursor of the next one. */
const pageOf = <Entry>(entries: readonly Entry[], { cursor, limit }: JsonObject) => {
  // The cursor is the index of the page's first entry, written as a string. A missing or
  // non-numeric cursor counts as 0, and a missing or zero limit as 20. With 45 entries, the pages
  // start at 0, 20 and 40; the last one ends at 60, past the list, and therefore has no `next`.
  const start = Number(cursor) || 0;
  const end = start + (Number(limit) || 20);
  return { entries: entries.slice(start, end), ...(end < entries.length && { next: String(end) }) };
};

/** Tokens are shown unless the user has hidden them. */
const isShown = ({ world, userId }: RequestContext, token: ChainToken) =>
  tokenVisibilityIn(world)(userId).get(token) !== false;

const sortFields: readonly RowOrder[] = ['price', 'value', 'cost', 'pnl'];

const balances: Handler = (context) => {
  const { exchange, world, userId, query, origin } = context;
  const { market, events } = exchange;
  // `listedFor` includes hidden tokens.
  const tokens = listedFor(exchange, userId, tokenVisibilityIn(world)(userId)).filter((token) =>
    isShown(context, token),
  );
  // An unknown `orderby` becomes undefined here, so that the default of `rowsOf`, `value`,
  // applies. Without `asc`, the order is falling.
  const order = {
    orderby: sortFields.find((candidate) => candidate === query.orderby),
    isRising: query.direction === 'asc',
  };
  // Empty balances must go before `pageOf` cuts the list. Otherwise pages would come out shorter
  // than the limit, and cursors would count rows that nobody sees.
  const rows = rowsOf(exchange, userId, tokens, order).filter(
    ({ balance }) => query.include_zero === 'true' || balance > 0n,
  );
  const { entries, next } = pageOf(rows, query);
  const tokenContext = { market, origin, time: events.now() };
  return { balances: entries.map((row) => rowToWire(tokenContext, row)), next };
};

/** Introduction for empty wallets. Suggests a transfer if the user has ETH on the exchange. */
const deposited: Handler = ({ exchange: { onchain, ledger }, userId }) => {
  // Any past flow counts, so a wallet that has been emptied again doesn't get the introduction.
  if (onchain.flowsOf(userId).length > 0) return { deposited: true };
  const hasCoins = ledger.balance(`${userId}/spot`, eth.coin) > 0n;
  return {
    deposited: false,
    intro: 'Your wallet is ready. Bring some ETH: it pays for everything that happens on the chain.',
    template: hasCoins ? 'transfer' : 'deposit',
  };
};

const managedTokens: Handler = (context) => {
  const { exchange, world, userId, origin } = context;
  // Hidden tokens stay in this list, unlike in `balances`, so that the user can show them again.
  const tokens = listedFor(exchange, userId, tokenVisibilityIn(world)(userId)).map((token) => {
    const { token_address: address, ...face } = tokenFace(token, origin);
    const { name, decimals } = token;
    return { address, ...face, name, decimals, hidden: !isShown(context, token) };
  });
  return { tokens };
};

/** Balances and tokens of the user's wallet, by path. */
export const moneyReads: Record<string, Handler> = {
  wallet_info: ({ exchange, userId }) => walletToWire(exchange, userId),
  deposited,
  balances,
  token_balance: ({ exchange: { onchain }, userId, query }) => {
    // An address without a known token gives a balance of 0 instead of an error.
    const token = tokenAt(query.token_address);
    return {
      token_address: query.token_address?.toLowerCase(),
      balance: token ? formatMoney(onchain.balanceOf(userId, token)) : '0',
    };
  },
  managed_tokens: managedTokens,
};

/** Replaces the user's list of tokens. */
export const chooseTokens: Handler = ({ world, userId, body }) => {
  // This is the same map that `balances` and `managed_tokens` read, so it's changed in place.
  // Anything but an array in the body counts as an empty list and clears all choices.
  const choices = tokenVisibilityIn(world)(userId);
  const sentTokens = Array.isArray(body.tokens) ? body.tokens.filter(isJsonObject) : [];
  // Validates all tokens before any change.
  const tokens = sentTokens.map(
    ({ token_address, hidden }) => [requireToken(token_address), !hidden] as const,
  );
  choices.clear();
  // If a token was sent twice, its last entry wins.
  for (const [token, isVisible] of tokens) choices.set(token, isVisible);
  return {};
};
