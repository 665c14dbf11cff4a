// Runs the simulated bots of the demo account.

import { day } from '../../core/spans';
import type { JsonObject } from '../../market/wire';
import type { Holdings } from '../bots/holdings';
import { type ExchangeCore, requirePair } from '../core';
import { openWithLoan } from '../futures/loan';
import { houseAccount } from '../ledger';
import { money } from '../money';
import { copyOfLeader } from './leaders';

interface RequestDetails {
  /**
   * Settings of a grid around the current price times `middle`. Its limits are `width` away, as a fraction. `row`: number of
   * price lines, including the limits.
   */
  range: (symbol: string, width: number, row: number, middle?: number) => JsonObject;
  now: number;
  /** Request for copying a leader's bot. `sum`: the investment. */
  copy: (nickname: string, sum: string) => JsonObject;
}

/** Bots of one type in the demo account's history. */
export interface Run {
  type: string;
  /** Start and end in days after the account's first day, once for each bot. Bots without an end still run. */
  days: [from: number, to?: number][];
  /** Deposit made for the bot, or the loan if `isLent`. Not needed if the account's initial deposits cover the investment. */
  pays?: [coin: string, amount: string];
  /** The exchange lends `pays`, and takes it back at the end. */
  isLent?: boolean;
  request: (details: RequestDetails) => JsonObject;
  /** Action of the user right after the start. */
  does?: [action: string, body: JsonObject];
}

/** Price steps of martingale bots. */
export const steps = {
  price_scale_type: 'percentage',
  price_scale_param: '0.015',
  take_profit_ratio: '0.015',
};

/** Schedules a user's bots. Must be called on the account's first day, from which `days` are counted. */
export const playRuns = (core: ExchangeCore, holdings: Holdings, userId: string, runs: readonly Run[]) => {
  const { events, ledger, market } = core;
  const start = events.now();
  const range: RequestDetails['range'] = (symbol, width, row, middle = 1) => {
    const [base, quote = ''] = symbol.split('/');
    const pair = requirePair(core, base, quote);
    const price = market.price(pair, events.now()) * middle;
    const [top, bottom] = [price * (1 + width), price * (1 - width)].map((limitPrice) =>
      limitPrice.toFixed(pair.decimals),
    );
    return { base, quote, top, bottom, row, grid_type: 'geometric', earn_coin: quote };
  };
  const copy: RequestDetails['copy'] = (...details) => copyOfLeader(holdings, ...details);
  const startBot = ({ type, pays, isLent, request, does }: Run, to?: number) => {
    const open = () => holdings.create(userId, type, request({ range, now: events.now(), copy }));
    const [coin, amount] = pays ?? ['USDT', '0'];
    const funds = { coin, amount: money(amount) };
    if (!isLent) ledger.move(houseAccount, `${userId}/spot`, coin, funds.amount, 'deposit');
    const bot = isLent ? openWithLoan(core, userId, funds, open) : open();
    if (does) holdings.act(userId, bot.id, ...does);
    const endBot = () => {
      if (bot.status === 'open') holdings.act(userId, bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
    };
    if (to) events.at(start + to * day, endBot);
  };
  for (const run of runs)
    for (const [from, to] of run.days) events.at(start + from * day, () => startBot(run, to));
};
