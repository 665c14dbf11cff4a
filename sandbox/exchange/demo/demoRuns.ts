import { day } from '../../core/spans';
import type { Item } from '../../market/wire';
import type { Holdings } from '../bots/holdings';
import { type Core, pairIn } from '../core';
import { openWithLoan } from '../futures/loan';
import { house } from '../ledger';
import { money } from '../money';
import { copyOfLeader } from './leaders';

interface About {
  /** A grid around a part of the price. */
  range: (symbol: string, width: number, row: number, middle?: number) => Item;
  now: number;
  /** A copy of what somebody else runs, for a sum. */
  copy: (nickname: string, sum: string) => Item;
}

/** What the demo account does with a bot of some kind. */
export interface Run {
  type: string;
  /** From when to when, in days since the account began, once for each such bot; one without an end still runs. */
  days: [from: number, to?: number][];
  /** What is paid in for it; nothing where the account's first money is enough. */
  pays?: [coin: string, amount: string];
  /** The exchange lends the money for the bot, and gets it back. */
  isLent?: boolean;
  request: (about: About) => Item;
  /** What its user does to it at once. */
  does?: [action: string, body: Item];
}

/** By which steps martingales buy and sell. */
export const steps = {
  price_scale_type: 'percentage',
  price_scale_param: '0.015',
  take_profit_ratio: '0.015',
};

/** Lets a user run bots, whose account begins now. */
export const playRuns = (core: Core, holdings: Holdings, userId: string, runs: readonly Run[]) => {
  const { events, ledger, market } = core;
  const start = events.now();
  const range: About['range'] = (symbol, width, row, middle = 1) => {
    const [base, quote = ''] = symbol.split('/');
    const pair = pairIn(core, base, quote);
    const price = market.price(pair, events.now()) * middle;
    const [top, bottom] = [price * (1 + width), price * (1 - width)].map((end) => end.toFixed(pair.decimals));
    return { base, quote, top, bottom, row, grid_type: 'geometric', earn_coin: quote };
  };
  const copy: About['copy'] = (...about) => copyOfLeader(holdings, ...about);
  const begin = ({ type, pays, isLent, request, does }: Run, to?: number) => {
    const open = () => holdings.create(userId, type, request({ range, now: events.now(), copy }));
    const [coin, amount] = pays ?? ['USDT', '0'];
    const loan = { coin, amount: money(amount) };
    if (!isLent) ledger.move(house, `${userId}/spot`, coin, loan.amount, 'deposit');
    const bot = isLent ? openWithLoan(core, userId, loan, open) : open();
    if (does) holdings.act(userId, bot.id, ...does);
    const end = () => {
      if (bot.status === 'open') holdings.act(userId, bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
    };
    if (to) events.at(start + to * day, end);
  };
  for (const run of runs)
    for (const [from, to] of run.days) events.at(start + from * day, () => begin(run, to));
};
