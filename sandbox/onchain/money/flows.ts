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
}

/** Price as an exact amount. */
export const priceMoney = (market: Market, token: ChainToken, time: number): Money | undefined => {
  const price = priceOfToken(market, token, time);
  return price === undefined ? undefined : money(textOfNumber(price));
};

const worthOf = (market: Market, { token, amount }: Pick<Flow, 'token' | 'amount'>, time: number) =>
  moneyToNumber(amount) * (priceOfToken(market, token, time) ?? 0);

/** Average purchase price of a token in dollars. */
export const averageCostOf = (market: Market, flows: readonly Flow[], token: ChainToken): number => {
  let [held, cost] = [0n, 0];
  for (const flow of flows) {
    if (flow.token !== token) continue;
    if (flow.amount > 0n) cost += worthOf(market, flow, flow.time);
    else if (held > 0n) cost -= (cost * moneyToNumber(absolute(flow.amount))) / moneyToNumber(held);
    held += flow.amount;
  }
  return held > 0n ? cost / moneyToNumber(held) : 0;
};

/** Total value of a wallet, and today's profit, excluding transfers. */
export const todayOf = (market: Market, flows: readonly Flow[], now: number, dayStart: number) => {
  const held = new Map<ChainToken, { before: Money; now: Money }>();
  let moved = 0;
  for (const flow of flows) {
    const { token, amount, time, why } = flow;
    const sum = held.get(token) ?? { before: 0n, now: 0n };
    sum.now += amount;
    if (time < dayStart) sum.before += amount;
    else if (why === 'moved') moved += worthOf(market, flow, time);
    held.set(token, sum);
  }
  let [total, before] = [0, 0];
  for (const [token, sum] of held) {
    total += worthOf(market, { token, amount: sum.now }, now);
    before += worthOf(market, { token, amount: sum.before }, dayStart);
  }
  return { total, profit: total - before - moved, invested: before + Math.max(0, moved) };
};
