import { Refusal } from '../../account/Refusal';
import type { Item } from '../../market/wire';
import type { Desk } from '../bots/bot';
import { type Core, dollarsOf } from '../core';
import { absolute, type Money, money, over, readMoney, textOf, times } from '../money';

/** A share that a request gives as a fraction; losses may come below 0. Nothing given is 0. */
export const shareOf = (value: unknown): Money => absolute(readMoney(value) ?? 0n);

/** The smallest order that is worth placing: a dollar's worth, in a coin. */
export const minOrderSize = (core: Pick<Core, 'market' | 'priceOf'>, coin: string): Money =>
  over(money(1), dollarsOf(core, coin));

/** How a bot of several coins names the investment in its request. */
export const investmentOf = ({ total_invest, investment = total_invest }: Item): Money =>
  readMoney(investment) ?? 0n;

/**
 * Ends a bot at a share of its investment that it has gained or lost; a loss is below zero, or the bot would end at once.
 * Gives the way to call that off.
 */
export const watchShares = (desk: Desk, gain: unknown, loss: unknown): (() => void) => {
  const invested = desk.invested();
  const end = (reason: string) => () => desk.end(reason, { close_sell_model: 'TO_QUOTE' });
  const [most, worst] = [shareOf(gain), readMoney(loss)];
  const stops = [
    ...(most ? [desk.whenWorth('above', invested + times(invested, most), end('profit_stop'))] : []),
    ...(worst ? [desk.whenWorth('below', invested + times(invested, worst), end('loss_stop'))] : []),
  ];
  return () => {
    for (const stop of stops) stop();
  };
};

export const tooLittle = (least: Money) =>
  new Refusal(-3002, `at least ${textOf(least)}`, { min_investment: textOf(least) });

/** More than can be taken out of a running bot. */
export const tooMuch = (most: Money) =>
  new Refusal(-30004, `at most ${textOf(most)}`, { max_amount: textOf(most) });
