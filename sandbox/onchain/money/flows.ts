// Calculates the costs and profits of simulated on-chain wallets.

import { absolute, type Money, money, moneyToNumber } from '../../exchange/money';
import type { Market } from '../../market/market';
import { type ChainToken, priceOfToken, textOfNumber } from '../tokens';

/** A change of a wallet's balance; negative if coins have left it. */
export interface Flow {
  time: number;
  token: ChainToken;
  amount: Money;
  /** `moved` is a transfer from or to another wallet. */
  why: 'moved' | 'swapped' | 'fee';
  /** For purchases: what was paid. */
  paid?: { token: ChainToken; amount: Money };
}

/** Price in dollars as an exact amount. Undefined without a price. */
export const priceMoney = (market: Market, token: ChainToken, time: number): Money | undefined => {
  const price = priceOfToken(market, token, time);
  return price === undefined ? undefined : money(textOfNumber(price));
};

const worthOf = (market: Market, { token, amount }: Pick<Flow, 'token' | 'amount'>, time: number) =>
  moneyToNumber(amount) * (priceOfToken(market, token, time) ?? 0);

/** Average purchase price of the current balance in dollars; 0 without a balance. `flows` must be sorted by time. */
export const averageCostOf = (market: Market, flows: readonly Flow[], token: ChainToken): number => {
  let [balance, cost] = [0n, 0];
  for (const flow of flows) {
    if (flow.token !== token) continue;
    if (flow.amount > 0n) cost += worthOf(market, flow.paid ?? flow, flow.time);
    else if (balance > 0n) cost -= (cost * moneyToNumber(absolute(flow.amount))) / moneyToNumber(balance);
    balance += flow.amount;
  }
  return balance > 0n ? cost / moneyToNumber(balance) : 0;
};

/** Today's profit of a wallet, excluding transfers. Its percentage is relative to `invested`. */
export const todayOf = (market: Market, flows: readonly Flow[], now: number, dayStart: number) => {
  const balances = new Map<ChainToken, { before: Money; now: Money }>();
  let transferred = 0;
  for (const flow of flows) {
    const { token, amount, time, why } = flow;
    const balance = balances.get(token) ?? { before: 0n, now: 0n };
    balance.now += amount;
    if (time < dayStart) balance.before += amount;
    else if (why === 'moved') transferred += worthOf(market, flow, time);
    balances.set(token, balance);
  }
  let [total, before] = [0, 0];
  for (const [token, balance] of balances) {
    total += worthOf(market, { token, amount: balance.now }, now);
    before += worthOf(market, { token, amount: balance.before }, dayStart);
  }
  return { profit: total - before - transferred, invested: before + Math.max(0, transferred) };
};
