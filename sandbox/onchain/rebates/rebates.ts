// Simulates the rebates for swaps.

import { demoUserId } from '../../core/demoAccount';
import { oncePerWorld } from '../../core/oncePerWorld';
import { day } from '../../core/spans';
import { houseAccount } from '../../exchange/ledger';
import { formatMoney, type Money, money, moneyToNumber, multiply, sumOf } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { invitedBy, maskedNameOf } from '../../rewards/referrals/invitations';
import { hashOf } from '../chain/transactions';
import { pageAfterCursor } from '../cursorPages';
import { dollars } from '../market/figures';
import { wholeUnits } from '../money/units';
import { type ChainToken, eth, priceOfToken, tokenFace, tokenOfCoin, requireToken } from '../tokens';
import { activityValueOf } from '../traders/activity';
import { faceOf } from '../traders/people';
import { traders } from '../traders/traders';
import { chainContextOf } from '../view';

/** Shares of a swap's value that its user and the inviter receive. The app promises $50 for swaps of $10,000. */
const rates = { cashback: money('0.005'), rebate: money('0.0009') };
/** Address from which claims are paid. */
const payer = `0x${'4eba'.repeat(10)}`;

interface Rebate {
  id: string;
  /** "cashback" for the user's own swaps, "rebate" for those of invited friends. */
  type: keyof typeof rates;
  token: ChainToken;
  amount: Money;
  time: number;
  /** Masked name of the friend whose swap was rebated. */
  from?: string;
}

interface Claim {
  id: string;
  token: ChainToken;
  amount: Money;
  status: 'pending' | 'success' | 'reject';
  time: number;
  hash?: string;
}
const claimsIn = oncePerWorld(() => new Map<string, Claim[]>());

const rebatesOfSwaps = (
  { exchange: { onchain } }: RequestContext,
  userId: string,
  type: Rebate['type'],
  from?: string,
): Rebate[] =>
  onchain.historyOf(userId).flatMap(({ id, chainAction, status, time }) => {
    if (chainAction.type !== 'swap' || status !== 'success') return [];
    const amount = wholeUnits(chainAction.token, multiply(chainAction.amount, rates[type]));
    return amount > 0n ? [{ id: `${type}-${id}`, type, token: chainAction.token, amount, time, from }] : [];
  });

/** Rebates for swaps of simulated friends of the demo account. */
const rebatesOfDemoFriends = ({ exchange: { onchain, events }, userId }: RequestContext): Rebate[] => {
  // When the wallet's history starts.
  const start = userId === demoUserId ? onchain.flowsOf(userId)[0]?.time : undefined;
  const usdc = tokenOfCoin('USDC');
  if (start === undefined || !usdc) return [];
  return Array.from({ length: 24 }, (_, i): Rebate => {
    const token = i % 3 === 0 ? eth : usdc;
    const amount = money(token === eth ? `0.000${i + 12}` : `${(i * 7) % 5}.${i + 10}`);
    const from = ['Li***', 'Pa***', 'Jo***'][i % 3];
    return { id: `friend-${i}`, type: 'rebate', token, amount, time: start + i * day, from };
  }).filter(({ time }) => time <= events.now());
};

/** The latest first. */
const rebatesOf = (context: RequestContext): Rebate[] =>
  [
    ...rebatesOfSwaps(context, context.userId, 'cashback'),
    ...invitedBy(context.world, context.userId).flatMap((friend) =>
      rebatesOfSwaps(context, friend.userId, 'rebate', maskedNameOf(context.world, friend)),
    ),
    ...rebatesOfDemoFriends(context),
  ].toSorted((a, b) => b.time - a.time);

/** Claims from before the sandbox's start: the demo account has a rejected one. */
const earlierClaims = ({ exchange: { onchain }, userId }: RequestContext): Claim[] => {
  const start = userId === demoUserId ? onchain.flowsOf(userId)[0]?.time : undefined;
  return start === undefined
    ? []
    : [{ id: 'claim-0', token: eth, amount: money('0.00027'), status: 'reject', time: start + 5 * day }];
};
const claimsOf = (context: RequestContext): Claim[] => {
  const claims = claimsIn(context.world);
  const userClaims = claims.get(context.userId) ?? earlierClaims(context);
  claims.set(context.userId, userClaims);
  return userClaims;
};

/** Claimable and claimed amount of a token. Rejected claims can be repeated. */
const totalsFor = (context: RequestContext, token: ChainToken) => {
  const rebates = rebatesOf(context).filter((entry) => entry.token === token);
  const claims = claimsOf(context).filter((entry) => entry.token === token && entry.status !== 'reject');
  const claimed = sumOf(claims, ({ amount }) => amount);
  return { claimable: sumOf(rebates, ({ amount }) => amount) - claimed, claimed };
};

/** Claims the available amount. Without one, it does nothing, so that repeated requests are harmless. */
export const claim = (context: RequestContext) => {
  const { exchange, userId, body } = context;
  const { onchain, events } = exchange;
  const token = requireToken(body.token);
  const { claimable } = totalsFor(context, token);
  if (claimable <= 0n) return {};
  const claims = claimsOf(context);
  const id = `claim-${userId}-${claims.length + 1}`;
  const newClaim: Claim = { id, token, amount: claimable, status: 'pending', time: events.now() };
  claims.unshift(newClaim);
  // Arrives after the time of two blocks.
  events.at(events.now() + 24_000, () => {
    const hash = hashOf(id);
    const from = { ledgerAccount: houseAccount, address: payer };
    onchain.deliver({
      from,
      to: onchain.walletOf(userId),
      token,
      amount: claimable,
      hash,
      // Type of the ledger entry, and the id of the claim that it pays.
      why: 'rebate',
      of: id,
    });
    Object.assign(newClaim, { status: 'success', hash });
  });
  return {};
};

const userTokens = (context: RequestContext) => {
  const { exchange, query, origin } = context;
  const tokens = [...new Set(rebatesOf(context).map(({ token }) => token))].map((token) => ({
    id: token.address,
    token,
  }));
  const { page, next } = pageAfterCursor(tokens, query);
  const list = page.map(({ token }) => {
    const { claimable, claimed } = totalsFor(context, token);
    const price = priceOfToken(exchange.market, token, exchange.events.now());
    return {
      ...tokenFace(token, origin),
      claimable_amount: formatMoney(claimable),
      claimed_amount: formatMoney(claimed),
      ...(price !== undefined && { value_usd: dollars(moneyToNumber(claimable) * price) }),
    };
  });
  return { list, next };
};

const claimHistory = (context: RequestContext) => {
  const { page, next } = pageAfterCursor(claimsOf(context), context.query);
  const list = page.map(({ id, token, amount, status, time, hash }) => ({
    claim_id: id,
    ...tokenFace(token, context.origin),
    amount: formatMoney(amount),
    status,
    create_time: time,
    ...(hash && { tx_hash: hash }),
  }));
  return { list, next };
};

const history = (context: RequestContext) => {
  const rebates = rebatesOf(context).filter(({ type }) => type === context.query.type);
  const { page, next } = pageAfterCursor(rebates, context.query);
  const list = page.map(({ id, token, amount, time, from }) => ({
    record_id: id,
    ...tokenFace(token, context.origin),
    amount: formatMoney(amount),
    create_time: time,
    ...(from && { from_user: from }),
  }));
  return { list, next };
};

/** Traders with the highest cashback, without anonymous ones. */
const rank = (context: RequestContext) => {
  const view = chainContextOf(context);
  const amounts = traders
    .filter(({ name }) => name)
    .map(({ address }) => {
      const trades =
        view.book.accountOf(address)?.positionActivities.filter(({ type }) => type === 'buy') ?? [];
      const purchaseValue = trades.reduce((sum, trade) => sum + activityValueOf(trade), 0);
      return { address, amount: purchaseValue * moneyToNumber(rates.cashback) };
    })
    .toSorted((a, b) => b.amount - a.amount);
  return {
    rank_list: amounts.slice(0, 10).map(({ address, amount }, i) => ({
      rank: i + 1,
      // `faceOf` overwrites it, but its type allows wallets without a name.
      name: '',
      ...faceOf(view, address),
      amount_usd: dollars(amount),
    })),
  };
};

/** Handlers of GET requests, by the last part of their path. */
export const rebateReads = {
  rebate_user_token: userTokens,
  rebate_claim_history: claimHistory,
  rebate_history: history,
  rebate_rank: rank,
};
