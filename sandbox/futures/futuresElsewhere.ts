// Simulates the futures endpoints of other services.

import type { FastifyInstance } from 'fastify';
import type { World } from '../core/service';
import { usdPriceOf } from '../exchange/core';
import { demoCoin, futuresLedgerAccount, userOf } from '../exchange/futures/position';
import { houseAccount } from '../exchange/ledger';
import { divide, formatMoney, money, multiply, parseMoney } from '../exchange/money';
import { authenticatedRoute, type RequestContext } from '../exchange/services/authenticatedRoute';
import { feesOf } from '../exchange/services/fees';

// Routes of other hosts about the futures account. `futuresServices` assigns each function to its host.

export const registerFees = (app: FastifyInstance, world: World) => {
  app.get(
    '/user_fees',
    authenticatedRoute(world, ({ query: { pairs } }) => ({
      fee_rates: [pairs ?? []].flat().map((pair) => {
        const { maker, taker } = feesOf(pair);
        return { pair, maker_fee_rate: maker, taker_fee_rate: taker };
      }),
    })),
  );
};

/** Transfers between spot account and futures account, the newest first. */
export const registerTransfers = (app: FastifyInstance, world: World) => {
  /** The servers' names of the spot and futures accounts, by the last part of a ledger account such as "USER/spot". */
  const accounts = new Map([
    ['spot', 'bot'],
    ['trader', 'trader'],
  ]);
  const accountOf = (ledgerAccount: string) => accounts.get(ledgerAccount.split('/')[1] ?? '');
  app.get(
    '/transfer_records/',
    // In journal entries, `why` is the type, and `of` the id of the transfer.
    authenticatedRoute(world, ({ exchange, userId, query: { limit = 10, end_time = Infinity } }) => ({
      records: exchange.ledger.journal
        .filter(
          ({ why, from, time }) => why === 'transfer' && userOf(from) === userId && time < Number(end_time),
        )
        .toReversed()
        .slice(0, Number(limit))
        .map(({ from, to, coin, amount, time, of }) => ({
          transfer_id: of,
          direction: `${accountOf(from)}-${accountOf(to)}`,
          coin,
          amount: formatMoney(amount),
          status: 'COMPLETED',
          reason: 'USER_MANUAL',
          timestamp: time,
        })),
    })),
  );
};

/** Switches the daily sale of funding income on or off, for coin-margined arbitrage bots. */
export const registerSettlement = (app: FastifyInstance, world: World) => {
  app.patch(
    '/orders/cm_fsa/:id/',
    authenticatedRoute(world, ({ exchange, userId, params, body }) =>
      exchange.holdings.act(userId, params.id, 'auto_settlement', body),
    ),
  );
};

/** Access to beta features. All users have it. */
export const registerWhiteList = (app: FastifyInstance, world: World) => {
  app.get(
    '/application/',
    authenticatedRoute(world, () => ({ status: 'APPROVED' })),
  );
};

/** In seconds, like the times of the functions below. */
const day = 86_400;
const maxDays = 400;

/** The futures account itself, or the margin of one of its isolated positions. */
const isFuturesAccount = (userId: string, ledgerAccount: string) =>
  ledgerAccount === futuresLedgerAccount(userId) || ledgerAccount.startsWith(`${userId}/position/`);

/** Value of a futures account at a time in seconds, at today's prices and without unrealized profit. */
const balanceAt = ({ exchange, userId }: RequestContext, time: number) =>
  exchange.ledger.journal.reduce((sum, entry) => {
    const [isIn, isOut] = [isFuturesAccount(userId, entry.to), isFuturesAccount(userId, entry.from)];
    if (entry.time >= time * 1000 || isIn === isOut) return sum;
    const value = multiply(entry.amount, usdPriceOf(exchange, entry.coin));
    return isIn ? sum + value : sum - value;
  }, 0n);

/** Realized profit, fees and funding of a futures account. Deposits, transfers and moved margin don't count. */
const profitEntriesOf = ({ exchange, userId }: RequestContext) =>
  exchange.ledger.journal
    .filter(({ from, to }) => from === houseAccount || to === houseAccount)
    .filter(({ why }) => ['profit', 'fee', 'funding', 'liquidation'].includes(why))
    .flatMap(({ time, from, to, coin, amount }) => {
      const ledgerAccount = from === houseAccount ? to : from;
      const value = multiply(amount, usdPriceOf(exchange, coin));
      return isFuturesAccount(userId, ledgerAccount)
        ? [{ time: time / 1000, value: from === houseAccount ? value : -value }]
        : [];
    });

/** Whether the user has received demo money. It is a ledger entry of the type "practice", and `vujzxy` in paths. */
const hasDemoMoney = ({ exchange, userId }: RequestContext) =>
  exchange.ledger.journal.some(({ why, to }) => why === 'practice' && userOf(to) === userId);
const sumBetween = (profitEntries: ReturnType<typeof profitEntriesOf>, from: number, to: number) =>
  formatMoney(
    profitEntries.reduce((sum, { time, value }) => (time >= from && time < to ? sum + value : sum), 0n),
  );
/** Start of the user's local day that contains `time`. All values are in seconds. */
const dayOf = (time: number, { tz_offset = '0' }: RequestContext['query']) =>
  Math.floor((time + Number(tz_offset)) / day) * day - Number(tz_offset);

export const registerTraderAccount = (app: FastifyInstance, world: World) => {
  app.get(
    '/trader_account/balances_stat',
    authenticatedRoute(world, (context) => {
      const [profitEntries, now] = [profitEntriesOf(context), context.exchange.events.now() / 1000];
      return {
        today_pnl: sumBetween(profitEntries, dayOf(now, context.query), Infinity),
        total_pnl: sumBetween(profitEntries, 0, Infinity),
      };
    }),
  );
  app.get(
    '/trader_account/balances_history',
    authenticatedRoute(world, (context) => {
      // In milliseconds, unlike the timestamps of the response.
      const { started_ts, ended_ts } = context.query;
      const [profitEntries, end] = [
        profitEntriesOf(context),
        Math.min(Number(ended_ts), context.exchange.events.now()) / 1000,
      ];
      const days = [];
      const start = Math.max(Number(started_ts) / 1000, end - maxDays * day);
      for (let time = dayOf(start, context.query); time < end; time += day) {
        const [pnl, balanceBefore] = [sumBetween(profitEntries, time, time + day), balanceAt(context, time)];
        days.push({
          timestamp: time,
          pnl,
          pnl_yield:
            balanceBefore > 0n ? formatMoney(divide(parseMoney(pnl) ?? 0n, balanceBefore)) : undefined,
          assets: formatMoney(balanceAt(context, time + day)),
        });
      }
      return { history: days };
    }),
  );
  app.get(
    '/trader_account/vujzxy/is_applied',
    authenticatedRoute(world, (context) => ({ is_applied: hasDemoMoney(context) })),
  );
  app.post(
    '/trader_account/vujzxy/apply',
    authenticatedRoute(world, (context) => {
      const { exchange, userId } = context;
      if (!hasDemoMoney(context))
        exchange.ledger.move(houseAccount, futuresLedgerAccount(userId), demoCoin, money(10_000), 'practice');
      exchange.positions.pushAccount(userId);
      return {};
    }),
  );
};
