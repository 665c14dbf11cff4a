import { expect, test } from 'vitest';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { presentationOf } from '@/bot/card/presentations';
import { totalFigure } from '@/bot/card/totalFigures';
import type { BotType } from '@/bot/kinds/kinds';
import { totalProfitOf } from '@/bot/profit/totals';
import { gridOf } from '@/bot/read/gridOf';
import type { Holding } from '../../../../sandbox/exchange/bots/bot';
import { copyOf } from '../../../../sandbox/exchange/bots/copies';
import { formatMoney } from '../../../../sandbox/exchange/money';
import type { JsonObject } from '../../../../sandbox/market/wire';
import { closingOf } from './closings';
import { closingSheetOf } from './closingSheet';
import { finalPayout } from './finalPayout';
import { amountsIn, btc, leg, lockedGrid, open, perpetual, ratesFor, requests } from './payoutsForTests';

/** Bots that only buy or only sell have no profit to share with a leader, so they are not copied here. */
const typesWithoutCopies: ReadonlySet<string> = new Set([
  'twap',
  'stopLimit',
  'stop_limit_pro',
  'trailingStop',
]);

/** Tested in addition to one bot of each type. */
const further: [BotType, JsonObject][] = [
  // One grid of each further hedge is closed first, then the rest.
  ['future_hedge_grid', { ...perpetual, extra_margin: '100', long: leg, short: leg }],
  ['future_hedge_grid', { ...perpetual, extra_margin: '100', long: leg, short: leg }],
  // Returns all reserved funds while it waits for its price.
  [
    'smartTrade',
    {
      ...btc,
      smart_type: 'smart_trade_buy_only',
      buy: '1000',
      trigger: '1000',
      amount: '0.1',
      trailing_percentage: '0.05',
    },
  ],
  // Market purchases reserve the amount to spend.
  ['stop_limit_pro', { ...btc, side: 'buy', stop: '900000', quantity: '1000', type: 'market' }],
  // Bots that are counted in a coin can also pay out dollars.
  [
    'gridV4',
    {
      base: 'ETH',
      quote: 'BTC',
      top: '0.08',
      bottom: '0.02',
      row: 10,
      grid_type: 'geometric',
      quote_total_investment: '0.1',
    },
  ],
  ['future_grid_v4', { ...lockedGrid, locked_order: false }],
  ['future_grid_v4', lockedGrid],
];

const { TO_QUOTE, TO_USDT, NOT_SELL } = BotOrderCloseModel;

/** Creates all bots for user 2, and copies of them for user 1. */
const createBots = (holdings: ReturnType<typeof open>['exchange']['holdings']): Holding[] =>
  [...Object.entries(requests), ...further].flatMap(([type, request]) => {
    if (!request) return [];
    // User 2 is the leader, whose bot user 1 copies.
    const leaderBot = holdings.create('2', type, request);
    leaderBot.share = { id: `of ${type}`, settings: { nickname: 'Leader', share_ratio: '0.1' } };
    if (typesWithoutCopies.has(type)) return [leaderBot];
    const follow = { copy_from: leaderBot.id, copy_type: 'copy_trade' };
    const copyRequest = type === 'copy_bot' ? copyOf(leaderBot, '1000') : { ...request, ...follow };
    return [leaderBot, holdings.create('1', type, copyRequest)];
  });

test.each([
  ['risen', 1.15, TO_QUOTE],
  ['fallen', 0.88, TO_QUOTE],
  ['risen', 1.15, NOT_SELL],
  ['fallen', 0.88, TO_USDT],
  // Some positions are liquidated.
  ['tripled', 3, TO_QUOTE],
  ['lost two thirds', 0.33, TO_QUOTE],
])(
  'bots pay out what the sheet promised after prices have %s (factor %f), with the closing mode %s',
  (_, factor, model) => {
    const { exchange, priceOf, step, shown } = open();
    const { holdings, ledger } = exchange;
    const bots = createBots(holdings);
    step(1.05);
    // Closes one strategy of the copy bot. Its proceeds stay in that bot.
    for (const { parts } of holdings.of('2'))
      if (parts[0]) holdings.act('2', parts[0].id, 'cancel', { close_sell_model: TO_QUOTE });
    step(factor);
    const isRunning = ({ status }: Holding) => status === 'open';
    const hedges = bots.filter((bot) => bot.kind.type === 'future_hedge_grid' && isRunning(bot));
    // The first hedge and its copy are closed as a whole. The next two begin with the long side, the last two with the short.
    for (const [i, hedge] of hedges.slice(2).entries()) {
      const side = i < 2 ? 'long' : 'short';
      const { rows } = closingSheetOf(shown(holdings.toWire(hedge)), ratesFor(priceOf, perpetual), side);
      const availableBalance = () => Number(formatMoney(ledger.balance(`${hedge.userId}/spot`, 'USDT')));
      const before = availableBalance();
      holdings.act(hedge.userId, hedge.id, 'cancel', { [side]: {} });
      const [promised] = amountsIn(rows.find(({ about }) => about === 'returned')?.value ?? '');
      expect(promised?.amount).toBeCloseTo(availableBalance() - before, 1);
    }
    step(1.02);
    // Copies are closed before their leaders, whose end would close them, too. In `bots`, the leaders come first.
    let dollarResults = 0;
    const faults = bots.toReversed().flatMap((holding) => {
      const { id, userId, kind, pair, ledgerAccount } = holding;
      const valueOf = (coin: string, amount: number, time?: number) => amount * priceOf(coin, 'USDT', time);
      // Number of ledger entries before the bot is closed. The `before` that `close` returns is the bot at that time.
      const before = ledger.journal.length;
      const close = () => {
        const bot = shown(holdings.toWire(holding));
        const { rows, options } = closingSheetOf(bot, ratesFor(priceOf, pair));
        const closeMode = options.find(({ key }) => key === model) ?? options[0];
        holdings.act(userId, id, 'cancel', closingOf(kind.type).fields(bot, closeMode?.key));
        // The payout arrives at the end of the term.
        if (closingOf(kind.type).runsUntilTermEnd) step(1);
        const allRows = [...rows, ...(closeMode?.rows ?? [])];
        return {
          before: bot,
          closeMode: closeMode?.key,
          promised: allRows.find(({ about }) => about === 'returned')?.value,
          // Only copies have this row.
          profitAfterShare: allRows.find(({ title }) => title === 'Profit after sharing 10%'),
          // Coins kept by several bots, or shared with a leader, are known to the server only, so the sheet may promise nothing.
          isPromiseOptional:
            closeMode?.key === NOT_SELL &&
            gridOf(bot) === undefined &&
            (kind.type === 'copy_bot' || userId === '1'),
        };
      };
      // Undefined if the bot has ended by itself.
      const sheet = isRunning(holding) ? close() : undefined;
      /** Transfers between the user and the bot. Positive amounts were paid to the user. */
      const moves = ledger.journal.map(({ from, to, coin, amount, time }) => {
        const isToUser = from === ledgerAccount && to === `${userId}/spot`;
        const isFromUser = from === `${userId}/spot` && to === ledgerAccount;
        const sign = Number(isToUser) - Number(isFromUser);
        return { coin, amount: sign * Number(formatMoney(amount)), time };
      });
      const payout = (coin: string) =>
        moves.slice(before).reduce((sum, move) => sum + (move.coin === coin ? move.amount : 0), 0);
      const ended = shown(holdings.toWire(holding));
      const displayedProfit = totalProfitOf(ended)?.profit;
      const profitCoin = totalFigure(ended)?.unit ?? '';
      const inProfitCoin = ({ coin, amount, time }: (typeof moves)[number]) =>
        valueOf(coin, amount, time) / priceOf(profitCoin, 'USDT', time);
      const ledgerProfit = moves.reduce((sum, move) => sum + inProfitCoin(move), 0);
      const deposits = moves.reduce((sum, move) => sum - Math.min(0, inProfitCoin(move)), 0);
      // The page of a closed bot shows its investment, too.
      const figures = presentationOf(ended)?.figures(ended) ?? [];
      const displayedInvestment = figures.some(({ about }) => about === 'invested')
        ? figures
            .filter(({ about, title }) => about === 'invested' || title === 'Extra margin')
            .reduce((sum, { value }) => sum + Number(value.replaceAll(',', '')), 0)
        : deposits;
      // 0: no margin was added to an arbitrage.
      const result = sheet && finalPayout(ended, sheet.before, sheet.closeMode, 0);
      if (result && result.coin !== pair.quote) dollarResults += 1;
      // In a coin-margined arbitrage, a remainder that is too small to be sold is paid out in coins, and price differences between
      // the coin and its perpetual are not part of any income.
      const tolerance = kind.type === 'cm_fsa' ? 0.25 : 0.02;
      const isPromiseKept = () => {
        if (!sheet) return true;
        if (sheet.promised === undefined) return sheet.isPromiseOptional;
        return amountsIn(sheet.promised).every(
          ({ amount, coin }) => Math.abs(valueOf(coin, amount - payout(coin))) < 0.02,
        );
      };
      const isProfitAfterShareRight = () => {
        const row = sheet?.profitAfterShare;
        if (!row || displayedProfit === undefined) return true;
        // The total profit of locked grids is in dollars.
        if (ended.exchangeGridV4FuturesOrder?.locked_order) return true;
        const profitAfterShare = Number(row.value.replaceAll(',', ''));
        return row.unit === profitCoin && Math.abs(profitAfterShare - displayedProfit) < tolerance;
      };
      const checks = {
        promise: isPromiseKept(),
        profitAfterShare: isProfitAfterShareRight(),
        profit: displayedProfit === undefined || Math.abs(displayedProfit - ledgerProfit) < tolerance,
        result: result === undefined || Math.abs(result.amount - payout(result.coin)) < tolerance,
        investment: Math.abs(displayedInvestment - deposits) < 0.02,
      };
      if (Object.values(checks).every(Boolean)) return [];
      return [
        {
          name: `${kind.type}${userId === '1' ? ' of a follower' : ''}`,
          checks,
          promised: sheet?.promised,
          profitAfterShare: sheet?.profitAfterShare,
          payout: { USDT: payout('USDT'), BTC: payout('BTC') },
          displayedProfit,
          result,
          ledgerProfit,
          displayedInvestment,
          deposits,
        },
      ];
    });
    expect(faults).toEqual([]);
    // Grids that count in BTC are paid out in USDT.
    expect(dollarResults > 0).toBe(model === TO_USDT);
    const results = () => bots.map((holding) => totalProfitOf(shown(holdings.toWire(holding)))?.profit);
    const atTheEnd = results();
    // Later prices must not change the profit of closed bots.
    step(1.3);
    expect(results()).toEqual(atTheEnd);
    expect(ledger.check()).toEqual([]);
  },
);
