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
  /** One bot is started for each period. The days count from the account's first day. Bots without an `endDay` still run. */
  periods: { startDay: number; endDay?: number }[];
  /** Made for each bot. Not needed if the account's initial deposits cover the investment. */
  deposit?: [coin: string, amount: string];
  /** Paid by the exchange instead of a deposit, like a bonus. The exchange takes it back when the bot ends. */
  loan?: [coin: string, amount: string];
  request: (details: RequestDetails) => JsonObject;
  /** Action of the user right after the start. */
  firstAction?: [action: string, body: JsonObject];
}

/** Price steps of martingale bots. */
export const steps = {
  price_scale_type: 'percentage',
  price_scale_param: '0.015',
  take_profit_ratio: '0.015',
};

/** Schedules a user's bots. Must be called on the account's first day, from which the days of `periods` are counted. */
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
  const openBot = ({ type, deposit, loan, request }: Run) => {
    const open = () => holdings.create(userId, type, request({ range, now: events.now(), copy }));
    if (loan) {
      const [coin, amount] = loan;
      return openWithLoan(core, userId, { coin, amount: money(amount) }, open);
    }
    if (deposit) {
      const [coin, amount] = deposit;
      ledger.move(houseAccount, `${userId}/spot`, coin, money(amount), 'deposit');
    }
    return open();
  };
  const startBot = (run: Run, endDay?: number) => {
    const bot = openBot(run);
    if (run.firstAction) holdings.act(userId, bot.id, ...run.firstAction);
    const endBot = () => {
      if (bot.status === 'open') holdings.act(userId, bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
    };
    if (endDay) events.at(start + endDay * day, endBot);
  };
  for (const run of runs)
    for (const { startDay, endDay } of run.periods)
      events.at(start + startDay * day, () => startBot(run, endDay));
};
