import { textOf } from '../../exchange/money';
import type { Asked } from '../../exchange/services/authenticatedRoute';
import { type Item, isItem } from '../../market/wire';
import { type ChainToken, eth, requireToken, tokenAt, tokenFace } from '../tokens';
import { listedFor, type RowOrder, rowsOf, rowToWire, shownTokensIn, walletToWire } from './holdings';

type Answer = (asked: Asked) => unknown;

/** A part of a list, and the way to the next one. */
const pageOf = <Entry>(entries: readonly Entry[], { cursor, limit }: Item) => {
  const start = Number(cursor) || 0;
  const end = start + (Number(limit) || 20);
  return { entries: entries.slice(start, end), ...(end < entries.length && { next: String(end) }) };
};

const isShown = ({ world, userId }: Asked, token: ChainToken) =>
  shownTokensIn(world)(userId).get(token) !== false;

const orders: readonly RowOrder[] = ['price', 'value', 'cost', 'pnl'];

const balances: Answer = (asked) => {
  const { exchange, world, userId, query, origin } = asked;
  const { market, events } = exchange;
  const tokens = listedFor(exchange, userId, shownTokensIn(world)(userId)).filter((token) =>
    isShown(asked, token),
  );
  const order = {
    orderby: orders.find((one) => one === query.orderby),
    isRising: query.direction === 'asc',
  };
  const rows = rowsOf(exchange, userId, tokens, order).filter(
    ({ balance }) => query.include_zero === 'true' || balance > 0n,
  );
  const { entries, next } = pageOf(rows, query);
  const at = { market, origin, time: events.now() };
  return { balances: entries.map((row) => rowToWire(at, row)), next };
};

/** Coins that lie at the exchange can come from there. */
const deposited: Answer = ({ exchange: { onchain, ledger }, userId }) => {
  if (onchain.flowsOf(userId).length > 0) return { deposited: true };
  const hasCoins = ledger.balance(`${userId}/spot`, eth.coin) > 0n;
  return {
    deposited: false,
    intro: 'Your wallet is ready. Bring some ETH: it pays for everything that happens on the chain.',
    template: hasCoins ? 'transfer' : 'deposit',
  };
};

const managedTokens: Answer = (asked) => {
  const { exchange, world, userId, origin } = asked;
  const tokens = listedFor(exchange, userId, shownTokensIn(world)(userId)).map((token) => {
    const { token_address: address, ...face } = tokenFace(token, origin);
    const { name, decimals } = token;
    return { address, ...face, name, decimals, hidden: !isShown(asked, token) };
  });
  return { tokens };
};

/** What a user has, by its address. */
export const moneyReads: Record<string, Answer> = {
  wallet_info: ({ exchange, userId }) => walletToWire(exchange, userId),
  deposited,
  balances,
  token_balance: ({ exchange: { onchain }, userId, query }) => {
    const token = tokenAt(query.token_address);
    return {
      token_address: query.token_address?.toLowerCase(),
      balance: token ? textOf(onchain.balanceOf(userId, token)) : '0',
    };
  },
  managed_tokens: managedTokens,
};

/** Keeps the list of tokens as it is sent: what was added and isn't in it any more is dropped. */
export const chooseTokens: Answer = ({ world, userId, body }) => {
  const choices = shownTokensIn(world)(userId);
  const asked = Array.isArray(body.tokens) ? body.tokens.filter(isItem) : [];
  // All of them or none.
  const tokens = asked.map(({ token_address, hidden }) => [requireToken(token_address), !hidden] as const);
  choices.clear();
  for (const [token, isWanted] of tokens) choices.set(token, isWanted);
  return {};
};
