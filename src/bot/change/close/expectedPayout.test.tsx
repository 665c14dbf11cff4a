import { expect, test } from 'vitest';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { Figure } from '@/bot/card/BotPresentation';
import { presentationOf } from '@/bot/card/presentations';
import { totalFigure } from '@/bot/card/totalFigures';
import { receivedProfit } from '@/bot/copy/amountDueToLeader';
import type { BotType } from '@/bot/kinds/kinds';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { totalProfitOf } from '@/bot/profit/totals';
import { OrderUtils } from '@/bot/read/botSymbols';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { day } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { createClock } from '../../../../sandbox/core/clock';
import type { Holding } from '../../../../sandbox/exchange/bots/bot';
import { copyOf } from '../../../../sandbox/exchange/bots/copies';
import { createExchange } from '../../../../sandbox/exchange/exchange';
import { openWithLoan } from '../../../../sandbox/exchange/futures/loan';
import { houseAccount } from '../../../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../../../sandbox/exchange/money';
import { feesOf } from '../../../../sandbox/exchange/services/fees';
import { groupToWire } from '../../../../sandbox/exchange/services/orderGroups';
import { createMarket } from '../../../../sandbox/market/market';
import type { JsonObject } from '../../../../sandbox/market/wire';
import { closingOf } from './closings';
import { closingSheetOf } from './closingSheet';
import { expectedPayout } from './expectedPayout';
import { finalPayout } from './finalPayout';

const btc = { base: 'BTC', quote: 'USDT' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };

const grid = (sum: string): JsonObject => ({
  ...btc,
  top: '90000',
  bottom: '50000',
  row: 20,
  grid_type: 'geometric',
  earn_coin: 'USDT',
  quote_total_investment: sum,
});
/** A futures grid, also used as one side of a hedge. Its investment is in `quote_investment`. */
const leg: JsonObject = { ...grid('0'), ...perpetual, leverage: '2', quote_investment: '1000' };
const steps = { price_scale_type: 'percentage', price_scale_param: '0.015', take_profit_ratio: '0.015' };
const martingaleCoin = { ...steps, safety_orders: 4, volume_scale: '1.5' };
const plan = { quote: 'USDT', coins: [{ base: 'ETH', interval: 86_400, per_volume: '20' }] };

/** Bots that only buy or only sell have no profit to share with a leader, so they are not copied here. */
const typesWithoutCopies: ReadonlySet<string> = new Set([
  'twap',
  'stopLimit',
  'stop_limit_pro',
  'trailingStop',
]);

/** Creation request by type. Undefined if the sandbox doesn't support it, or it has its own test below. */
const requests: Record<BotType, JsonObject | undefined> = {
  grid: grid('1000'),
  gridClassic: grid('1000'),
  gridPro: grid('1000'),
  gridV3: grid('1000'),
  gridV4: grid('1000'),
  grid_v5: grid('1000'),
  ig: { ...btc, bottom: '50000', profit_per_grid: '0.006', quote_total_investment: '2000' },
  gridShort: { ...grid('1000'), earn_coin: 'BTC' },
  gridFuture: undefined,
  gridLoan: { ...grid(''), earn_coin: 'BTC', trend: 'long', leverage: '1', base_total_investment: '0.02' },
  gridLeverage: { ...grid('1000'), trend: 'long', leverage: '2' },
  gridLeverageShort: { ...grid('1000'), trend: 'short', leverage: '2' },
  future_grid_v4: { ...leg, trend: 'long' },
  future_hedge_grid: { ...perpetual, extra_margin: '100', long: leg, short: leg },
  martingale: { ...btc, total_invest: '1000', coins: [{ base: 'BTC', ...martingaleCoin }] },
  futures_martingale: {
    ...perpetual,
    total_invest: '1000',
    portfolio: [{ ...perpetual, ...martingaleCoin, trend: 'long', leverage: '2' }],
  },
  smart_rebalance: {
    quote: 'USDT',
    investment: '1000',
    portfolio: ['BTC', 'SOL'].map((base) => ({ base, percent: '0.5' })),
    rebalance_enabled: true,
    rebalance_trigger_type: 'threshold',
    rebalance_param: '0.02',
  },
  smart_copy: { ...btc, amount: '1000' },
  aip: plan,
  enhanced_aip: plan,
  twap: { ...btc, side: 'buy', interval: 172_800, total_times: 20, total_volume: '1000' },
  fsa: { ...btc, leverage: '2', investment: '1000' },
  cm_fsa: { ...btc, investment: '1000' },
  reverse_fsa: undefined,
  // The prices of these two orders are never reached, so that they wait until the test closes them.
  stopLimit: { ...btc, side: 'buy', stop: '1000', limit: '1000', amount: '0.1' },
  stop_limit_pro: { ...btc, side: 'sell', stop: '900000', limit: '900000', quantity: '0.1', type: 'limit' },
  trailingStop: { ...btc, buy: '0', trigger: '20000', amount: '0.01', trailing_percentage: '0.9' },
  trailingBuy: undefined,
  trailingSell: undefined,
  smartTrade: { ...btc, smart_type: 'smart_trade', buy: '0', amount: '1000', profit_stop: '900000' },
  futures_smart_trade: { ...perpetual, side: 'BUY', leverage: '2', quote_invest: '1000' },
  futures_lite: { ...perpetual, side: 'BUY', leverage: '2', quote_invest: '1000' },
  order_group: undefined,
  copy_bot: {
    quote_investment: '4000',
    strategies: ['1500', '2000'].map((sum) => ({ hm_order_type: 'grid_v5', ...grid(sum) })),
  },
  dual_auto: undefined,
  bitfinex_certificate: undefined,
};

/**
 * Coin-margined grid whose funds are locked for a time. A charity and the platform get parts of its profit. Its traded prices are
 * inverted: 0.00002 BTC stands for 50,000 USDT, and "short" for a grid that gains when BTC rises.
 */
const lockedGrid: JsonObject = {
  base: 'USDT.PERP',
  quote: 'BTC',
  top: '0.00002',
  bottom: '0.00001',
  row: 10,
  grid_type: 'geometric',
  trend: 'short',
  leverage: '2',
  locked_order: true,
  quote_investment: '0.1',
  ui_extra_data: JSON.stringify({ mode: 'coin_margin' }),
};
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

const open = () => {
  const clock = createClock(Date.UTC(2026, 5, 1));
  // Freezes the clock.
  clock.set(clock.now(), true);
  const market = createMarket(1);
  // "false" omits the history of the demo account, which takes long to play.
  const exchange = createExchange({ clock, market }, false);
  // User 1 copies the bots of user 2.
  for (const user of ['1', '2'])
    for (const [coin, amount] of [
      ['USDT', 50_000],
      ['BTC', 2],
    ] as const)
      exchange.ledger.move(houseAccount, `${user}/spot`, coin, money(amount), 'deposit');
  const priceOf = (coin: string, target: string, time = clock.now()) => {
    const pair = market.find(`${coin}/${target}`);
    // USDT has no pair with itself.
    return pair ? Number(formatMoney(exchange.priceOf(pair, time))) : 1;
  };
  return {
    exchange,
    priceOf,
    /** Changes all prices by a factor, and advances time, by default by half a month. */
    step: (factor: number, duration = 15 * day) => {
      for (const coin of ['BTC', 'ETH', 'SOL']) market.stepCoin(coin, factor, clock.now());
      clock.shift(duration);
      exchange.catchUp();
    },
    /** The bot as the app displays it now. */
    shown: (wire: object) => {
      const order = convertToExchangeOrder(JSON.parse(JSON.stringify(wire)));
      if (!order) throw new Error(`The app does not show ${JSON.stringify(wire)}`);
      const prices = new Map(
        OrderUtils.getPricePairs(order).map(({ base, quote }) => [
          `${base}/${quote}`,
          { latest: priceOf(base, quote) },
        ]),
      );
      return calcGridOrderProfit(order, prices.get(order.symbol)?.latest, prices);
    },
  };
};

const ratesFor = (
  priceOf: (coin: string, target: string) => number,
  { base, quote }: { base: string; quote: string } = btc,
) => ({
  price: priceOf(base, quote),
  dollarPrice: priceOf(quote, 'USDT'),
  spotFee: Number(feesOf('BTC/USDT').maker),
  spotTakerFee: Number(feesOf('BTC/USDT').taker),
  futuresFee: Number(feesOf('BTC.PERP/USDT').taker),
});

/** Parses "1,058.49 USDT + 0.5 BTC". */
const amountsIn = (text: string) =>
  text.split(' + ').map((sum) => {
    const [amount = '', coin = ''] = sum.split(' ');
    return { amount: Number(amount.replaceAll(',', '')), coin };
  });

const { TO_QUOTE, TO_USDT, NOT_SELL } = BotOrderCloseModel;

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
    const bots = [...Object.entries(requests), ...further].flatMap(([type, request]) => {
      if (!request) return [];
      // User 2 is the leader, whose bot user 1 copies.
      const leaderBot = holdings.create('2', type, request);
      leaderBot.share = { id: `of ${type}`, settings: { nickname: 'Leader', share_ratio: '0.1' } };
      if (typesWithoutCopies.has(type)) return [leaderBot];
      const follow = { copy_from: leaderBot.id, copy_type: 'copy_trade' };
      const copyRequest = type === 'copy_bot' ? copyOf(leaderBot, '1000') : { ...request, ...follow };
      return [leaderBot, holdings.create('1', type, copyRequest)];
    });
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
      const {
        before: running,
        closeMode,
        promised,
        profitAfterShare,
        isPromiseOptional,
      } = isRunning(holding)
        ? close()
        : // The bot has ended by itself, without a sheet.
          {
            before: undefined,
            closeMode: undefined,
            promised: undefined,
            profitAfterShare: undefined,
            isPromiseOptional: true,
          };
      /** Transfers between the user and the bot. Positive amounts were paid to the user. */
      const moves = ledger.journal.map(({ from, to, coin, amount, time }) => {
        const sign =
          from === ledgerAccount && to === `${userId}/spot`
            ? 1
            : from === `${userId}/spot` && to === ledgerAccount
              ? -1
              : 0;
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
      const differences = (promised ? amountsIn(promised) : []).map(({ amount, coin }) =>
        valueOf(coin, amount - payout(coin)),
      );
      // 0: no margin was added to an arbitrage.
      const result = running && finalPayout(ended, running, closeMode, 0);
      if (result && result.coin !== pair.quote) dollarResults += 1;
      // In a coin-margined arbitrage, a remainder that is too small to be sold is paid out in coins, and price differences between
      // the coin and its perpetual are not part of any income.
      const tolerance = kind.type === 'cm_fsa' ? 0.25 : 0.02;
      // The total profit of locked grids is in dollars.
      const isLocked = ended.exchangeGridV4FuturesOrder?.locked_order;
      const isRight =
        (isPromiseOptional || promised !== undefined) &&
        (!profitAfterShare ||
          displayedProfit === undefined ||
          isLocked ||
          (profitAfterShare.unit === profitCoin &&
            Math.abs(Number(profitAfterShare.value.replaceAll(',', '')) - displayedProfit) < tolerance)) &&
        (displayedProfit === undefined || Math.abs(displayedProfit - ledgerProfit) < tolerance) &&
        (result === undefined || Math.abs(result.amount - payout(result.coin)) < tolerance) &&
        [...differences, displayedInvestment - deposits].every((difference) => Math.abs(difference) < 0.02);
      const name = `${kind.type}${userId === '1' ? ' of a follower' : ''}`;
      return isRight
        ? []
        : [
            {
              name,
              promised,
              profitAfterShare: profitAfterShare && `${profitAfterShare.value} ${profitAfterShare.unit}`,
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

test.each([
  ['grid', perpetual, { ...leg, trend: 'long' }],
  ['locked grid', { base: 'USDT.PERP', quote: 'BTC' }, lockedGrid],
])('a copied %s with withdrawn profit pays out what the sheet promised', (_, pair, request) => {
  const { exchange, priceOf, step, shown } = open();
  const { holdings, ledger } = exchange;
  const leaderBot = holdings.create('2', 'future_grid_v4', request);
  leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
  const copy = holdings.create('1', 'future_grid_v4', {
    ...request,
    copy_from: leaderBot.id,
    copy_type: 'copy_trade',
  });
  for (const factor of [1.05, 0.96, 1.15]) step(factor);
  holdings.act('1', copy.id, 'take_profit', {});
  step(1.1);
  const wire = holdings.toWire(copy);
  // Some servers omit the share that the leader has received so far.
  const wireWithoutShare = {
    ...wire,
    hm_order_data: { ...wire.hm_order_data, given_share_profit: undefined },
  };
  const promised = [wire, wireWithoutShare].flatMap((variant) => {
    const { rows, options } = closingSheetOf(shown(variant), ratesFor(priceOf, pair));
    return amountsIn(
      [...rows, ...(options[0]?.rows ?? [])].find(({ about }) => about === 'returned')?.value ?? '',
    );
  });
  const availableBalance = () => Number(formatMoney(ledger.balance('1/spot', pair.quote)));
  const before = availableBalance();
  holdings.act('1', copy.id, 'cancel', { close_sell_model: TO_QUOTE });
  const payout = {
    coin: pair.quote,
    amount: expect.closeTo(availableBalance() - before, pair.quote === 'BTC' ? 7 : 1),
  };
  expect(promised).toEqual([payout, payout]);
});

// Price factors and actions before the reduction, then the price factor between it and the closing.
test.each([
  ['at a loss, and closed at a loss', [0.9], 0.97],
  ['at a loss, and closed with a gain', [0.9], 1.4],
  ['with a gain, and closed with more', [1.15], 1.1],
  ['with a gain, and closed at a loss', [1.15], 0.7],
  ['at a loss, after profit was taken out', [1.05, 0.96, 1.15, 'take_profit', 0.8], 1.5],
] as const)(
  'a copied grid that was reduced %s pays out what the sheet promised',
  (_, stepsBeforeReduction, last) => {
    const { exchange, priceOf, step, shown } = open();
    const { holdings, ledger } = exchange;
    const leaderBot = holdings.create('2', 'future_grid_v4', { ...leg, trend: 'long' });
    leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
    const follow = { copy_from: leaderBot.id, copy_type: 'copy_trade' };
    const copy = holdings.create('1', 'future_grid_v4', { ...leg, trend: 'long', ...follow });
    for (const one of stepsBeforeReduction) {
      if (typeof one === 'number') step(one);
      else holdings.act('1', copy.id, one, {});
    }
    holdings.act('1', copy.id, 'reduce', { amount: '0.003', skip_loss_check: true });
    step(last);
    const availableBalance = () => Number(formatMoney(ledger.balance('1/spot', 'USDT')));
    const wire = holdings.toWire(copy);
    const wireWithoutShare = {
      ...wire,
      hm_order_data: { ...wire.hm_order_data, given_share_profit: undefined },
    };
    const running = [wire, wireWithoutShare].map(shown);
    const promised = running.flatMap((bot) => {
      const { rows } = closingSheetOf(bot, ratesFor(priceOf, perpetual));
      return amountsIn(rows.find(({ about }) => about === 'returned')?.value ?? '');
    });
    const before = availableBalance();
    holdings.act('1', copy.id, 'cancel', { close_sell_model: TO_QUOTE });
    const payout = expect.closeTo(availableBalance() - before, 1);
    expect(promised.map(({ amount }) => amount)).toEqual([payout, payout]);
    expect(running.map((bot) => finalPayout(shown(holdings.toWire(copy)), bot)?.amount)).toEqual([
      payout,
      payout,
    ]);
  },
);

// Price factors and actions. The leader's share is due when profit is withdrawn or reinvested, and at the end.
test.each([
  ['withdrawn and reinvested', [1.05, 0.96, 1.15, 'take', 'reinvest', 1.02]],
  ['reinvested, then lost', [1.15, 'reinvest', 0.9]],
  [
    'reinvested twice and withdrawn later',
    [1.1, 'reinvest', 1.05, 0.97, 1.08, 'take', 1.03, 'reinvest', 1.02],
  ],
  ['reinvested after a reduction', [1.1, 'reduce', 1.05, 'reinvest', 1.04]],
] as const)('all figures of a grid count since its start after profit was %s', (_, acts) => {
  const { exchange, priceOf, step, shown } = open();
  const { holdings, ledger } = exchange;
  const leaderBot = holdings.create('2', 'future_grid_v4', { ...leg, trend: 'long' });
  leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
  const follow = { copy_from: leaderBot.id, copy_type: 'copy_trade' };
  const copy = holdings.create('1', 'future_grid_v4', { ...leg, trend: 'long', ...follow });
  const actions = {
    take: { name: 'take_profit', body: {} },
    reinvest: { name: 'adjust_params', body: { is_reinvest: true } },
    reduce: { name: 'reduce', body: { amount: '0.003' } },
  };
  for (const act of acts) {
    if (typeof act === 'number') step(act);
    else
      for (const { id, userId } of [copy, leaderBot])
        holdings.act(userId, id, actions[act].name, actions[act].body);
  }
  for (const holding of [copy, leaderBot]) {
    const { id, userId, ledgerAccount } = holding;
    /** Sum of all transfers out of the bot's account to `to`, minus those back. */
    const movedTo = (to: string) =>
      ledger.journal.reduce((sum, move) => {
        const amount = Number(formatMoney(move.amount));
        if (move.from === ledgerAccount && move.to === to) return sum + amount;
        return move.to === ledgerAccount && move.from === to ? sum - amount : sum;
      }, 0);
    const running = shown(holdings.toWire(holding));
    const runningProfit = totalProfitOf(running)?.profit;
    const { rows } = closingSheetOf(running, ratesFor(priceOf, perpetual));
    const [promised] = amountsIn(rows.find(({ about }) => about === 'returned')?.value ?? '');
    const fee = Number(rows.find(({ title }) => title === 'Fees (about)')?.value.replace(/[^\d.]/g, ''));
    const paidBefore = movedTo(`${userId}/spot`);
    holdings.act(userId, id, 'cancel', { close_sell_model: TO_QUOTE });
    const payout = movedTo(`${userId}/spot`) - paidBefore;
    const ended = shown(holdings.toWire(holding));
    expect({
      promised: promised?.amount,
      result: finalPayout(ended, running)?.amount,
      endedProfit: totalProfitOf(ended)?.profit,
      runningProfit,
    }).toEqual({
      promised: expect.closeTo(payout, 1),
      result: expect.closeTo(payout, 6),
      endedProfit: expect.closeTo(movedTo(`${userId}/spot`), 6),
      // Before the leader's share and the closing fee.
      runningProfit: expect.closeTo(
        movedTo(`${userId}/spot`) + (userId === '1' ? movedTo('2/spot') : 0) + fee,
        1,
      ),
    });
  }
  expect(ledger.check()).toEqual([]);
});

test.each([
  ['a gain', 1.1],
  ['a loss', 0.9],
])(
  'a copied grid that a bonus has paid for pays out its profit, shared with the leader, after %s',
  (_, factor) => {
    const { exchange, priceOf, step, shown } = open();
    const { holdings, ledger } = exchange;
    const request = { ...leg, trend: 'long' };
    const leaderBot = holdings.create('2', 'future_grid_v4', request);
    leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
    const paid = { copy_from: leaderBot.id, copy_type: 'copy_trade', investment_from: 'FUTURE_GRID_BONUS' };
    const availableBalance = () => Number(formatMoney(ledger.balance('1/spot', 'USDT')));
    const before = availableBalance();
    const copy = openWithLoan(exchange, '1', { coin: 'USDT', amount: money(1000), allowed: [] }, () =>
      holdings.create('1', 'future_grid_v4', { ...request, ...paid }),
    );
    step(factor);
    const { rows } = closingSheetOf(shown(holdings.toWire(copy)), ratesFor(priceOf, perpetual));
    const [promised] = amountsIn(rows.find(({ about }) => about === 'returned')?.value ?? '');
    holdings.act('1', copy.id, 'cancel', { close_sell_model: TO_QUOTE });
    const payout = availableBalance() - before;
    expect(promised?.amount).toBeCloseTo(payout, 1);
    const result = totalProfitOf(shown(holdings.toWire(copy)))?.profit ?? Number.NaN;
    // The exchange covers losses.
    expect(result).toBeCloseTo(payout, 6);
  },
);

/** Closes a one-click position that the exchange has paid for. `factor` changes the price before. */
const closeLentPosition = (paid: JsonObject, isProfitForExchange: boolean, factor: number) => {
  const { exchange, priceOf, step, shown } = open();
  const { holdings, ledger } = exchange;
  const availableBalance = () => Number(formatMoney(ledger.balance('1/spot', 'USDT')));
  const before = availableBalance();
  const position = openWithLoan(
    exchange,
    '1',
    { coin: 'USDT', amount: money(1000), isProfitForExchange },
    () => holdings.create('1', 'futures_lite', { ...requests.futures_lite, ...paid }),
  );
  step(factor);
  const running = shown(holdings.toWire(position));
  const { rows } = closingSheetOf(running, ratesFor(priceOf, perpetual));
  const returned = rows.find(({ about }) => about === 'returned')?.value;
  holdings.act('1', position.id, 'cancel', {});
  const ended = shown(holdings.toWire(position));
  return {
    promised: returned === undefined ? undefined : amountsIn(returned)[0]?.amount,
    payout: availableBalance() - before,
    profit: totalProfitOf(ended)?.profit,
    result: finalPayout(ended, running)?.amount,
  };
};

test.each([
  ['a gain', 1.1],
  ['a loss', 0.9],
])('a one-click position that a bonus has paid for pays out its profit after %s', (_, factor) => {
  const { payout, ...shownAmounts } = closeLentPosition({ is_bonus: true }, false, factor);
  expect(shownAmounts).toEqual({
    promised: expect.closeTo(payout, 1),
    // The exchange covers losses.
    profit: expect.closeTo(payout, 6),
    result: undefined,
  });
});

test.each([
  ['a gain', 1.3],
  ['a loss', 0.95],
])(
  'a bot that follows the signals of an expert pays out its profit less the promised share, after %s',
  (_, factor) => {
    const { exchange, priceOf, step, shown } = open();
    const { holdings, ledger } = exchange;
    const balanceOf = (user: string) => Number(formatMoney(ledger.balance(`${user}/spot`, 'USDT')));
    const before = { user: balanceOf('1'), expert: balanceOf('leader1') };
    // Strategy 1 belongs to an expert with a share of 10%.
    const bot = holdings.create('1', 'smart_copy', { ...btc, amount: '1000', kol_signal_id: '1' });
    // Purchases and sales alternate, so the bot holds coins after an odd number of trades.
    for (let i = 0; i < 50 && bot.history.trades.length % 2 === 0; i += 1) step(1, day);
    expect(bot.history.trades.length % 2).toBe(1);
    step(factor, 5000);
    const running = shown(holdings.toWire(bot));
    const { rows, options } = closingSheetOf(running, ratesFor(priceOf));
    const promised =
      [...rows, ...(options[0]?.rows ?? [])].find(({ about }) => about === 'returned')?.value ?? '';
    holdings.act('1', bot.id, 'cancel', { close_sell_model: TO_QUOTE });
    const profit = balanceOf('1') - before.user;
    expect(Math.sign(profit)).toBe(Math.sign(factor - 1));
    expect(amountsIn(promised)).toEqual([{ coin: 'USDT', amount: expect.closeTo(1000 + profit, 1) }]);
    const ended = shown(holdings.toWire(bot));
    expect(totalProfitOf(ended)?.profit).toBeCloseTo(profit, 6);
    expect(finalPayout(ended, running)?.amount).toBeCloseTo(1000 + profit, 6);
    expect(balanceOf('leader1') - before.expert).toBeCloseTo(Math.max(0, profit / 9), 6);
  },
);

test('closing a position of prop trading promises no payout', () => {
  const paid = { investment_from: 'FUTURES_LITE_PROP_TRADING_REAL' };
  expect(closeLentPosition(paid, true, 1.1)).toMatchObject({
    promised: undefined,
    payout: 0,
    result: undefined,
  });
});

test.each([
  ['a gain', 1.1],
  ['a loss', 0.9],
])('a group pays out the sum of its bots in its own coin, without bonuses, after %s', (_, factor) => {
  const { exchange, priceOf, step, shown } = open();
  const { holdings, ledger } = exchange;
  const paid = { trend: 'long', investment_from: 'FUTURE_GRID_BONUS' };
  const bonusGrid = openWithLoan(exchange, '1', { coin: 'USDT', amount: money(1000), allowed: [] }, () =>
    holdings.create('1', 'future_grid_v4', { ...leg, ...paid }),
  );
  const members = [
    ...(['grid_v5', 'smart_rebalance', 'martingale'] as const).map((type) =>
      holdings.create('1', type, requests[type] ?? {}),
    ),
    bonusGrid,
  ];
  const group = { id: 'g', userId: '1', name: 'All', createTime: 1, closeTime: 0, members };
  step(factor);
  const bot = shown(groupToWire(exchange, group));
  const [closeMode] = closingSheetOf(bot, { ...ratesFor(priceOf), paidByBonus: [bonusGrid.id] }).options;
  const promised = closeMode?.rows.find(({ about }) => about === 'returned')?.value ?? '';
  const before = Number(formatMoney(ledger.balance('1/spot', 'USDT')));
  for (const { id } of members)
    holdings.act('1', id, 'cancel', closingOf(bot.orderType).fields(bot, closeMode?.key));
  const payout = Number(formatMoney(ledger.balance('1/spot', 'USDT'))) - before;
  expect(amountsIn(promised)).toEqual([{ coin: 'USDT', amount: expect.closeTo(payout, 1) }]);
  const result = () => totalProfitOf(shown(groupToWire(exchange, group)))?.profit;
  const atTheEnd = result();
  // Later prices must not change the profit of closed bots.
  step(1.3);
  expect(result()).toBe(atTheEnd);
});

test.each([
  ['gridV4', 2],
  ['grid_v5', 2],
  ['future_grid_v4', 2],
  // The loss of one side reduces the leader's share. After several withdrawals, the share of each would be unknown.
  ['future_hedge_grid', 1],
] as const)('withdrawn profit of a copied %s arrives without the share of its leader', (type, times) => {
  const { exchange, step, shown } = open();
  const { holdings, ledger } = exchange;
  const request = requests[type] ?? {};
  const leaderBot = holdings.create('2', type, request);
  leaderBot.share = { id: 'shared', settings: { nickname: 'Leader', share_ratio: '0.1' } };
  const copy = holdings.create('1', type, { ...request, copy_from: leaderBot.id, copy_type: 'copy_trade' });
  const availableBalance = () => Number(formatMoney(ledger.balance('1/spot', 'USDT')));
  let received = 0;
  for (let time = 0; time < times; time += 1) {
    // Ends with a rise, so that the total profit covers the withdrawn profit.
    for (const factor of [1.05, 0.96, 1.15]) step(factor);
    const before = availableBalance();
    holdings.act('1', copy.id, 'take_profit', {});
    received += availableBalance() - before;
    const bot = shown(holdings.toWire(copy));
    const [last, ...others] = copy.history.transfers.toReversed();
    const arrived = receivedProfit(bot, last?.amount ?? Number.NaN).toNumber();
    expect(arrived).toBeGreaterThan(0);
    expect(arrived).toBeLessThan(Number(last?.amount));
    expect(arrived).toBeCloseTo(availableBalance() - before, 6);
    const all = SafeDecimal.sum(last?.amount ?? 0, ...others.map(({ amount }) => amount));
    expect(receivedProfit(bot, all).toNumber()).toBeCloseTo(received, 6);
  }
});

/** Rows with amounts that were paid out earlier. */
const earlierPayouts = new Set(['Profit taken out before', 'Came back from the closed grid']);
/** Sum of the rows in a closing sheet, which must equal the promised payout. */
const sumOfRows = (rows: readonly Figure[]) =>
  rows.reduce((sum, { title, value, about }) => {
    const amount = about === 'returned' ? 0 : Number(value.replaceAll(',', ''));
    return sum + (earlierPayouts.has(title) ? -amount : amount);
  }, 0);

test.each(['gridV3', 'gridV4', 'grid_v5', 'ig', 'future_grid_v4', 'future_hedge_grid'] as const)(
  '%s: the rows of the closing sheet add up, also after a withdrawal',
  (type) => {
    const { exchange, priceOf, step, shown } = open();
    const { holdings } = exchange;
    const bot = holdings.create('1', type, requests[type] ?? {});
    for (const factor of [1.05, 0.96, 1.15]) step(factor);
    holdings.act('1', bot.id, 'take_profit', {});
    // The losing side of a hedge loses more than its own funds.
    step(1.8);
    // `undefined` closes the whole bot.
    const sides = type === 'future_hedge_grid' ? ([undefined, 'long', 'short'] as const) : [undefined];
    const differences = sides.map((side) => {
      const { rows, options } = closingSheetOf(
        shown(holdings.toWire(bot)),
        ratesFor(priceOf, bot.pair),
        side,
      );
      const all = [...rows, ...(side ? [] : (options[0]?.rows ?? []))];
      const [returned] = amountsIn(all.find(({ about }) => about === 'returned')?.value ?? '');
      return [side, sumOfRows(all) - (returned?.amount ?? Number.NaN)];
    });
    expect(differences).toEqual(sides.map((side) => [side, expect.closeTo(0, 1)]));
  },
);

test("the rows of a loan's closing sheet add up, including the remaining interest", () => {
  const { exchange, priceOf, step, shown } = open();
  const loan = exchange.holdings.create('1', 'bitfinex_certificate', { ...btc, amount: '1000' });
  step(1);
  const { rows } = closingSheetOf(shown(exchange.holdings.toWire(loan)), ratesFor(priceOf, loan.pair));
  const [returned] = amountsIn(rows.find(({ about }) => about === 'returned')?.value ?? '');
  expect(sumOfRows(rows)).toBeCloseTo(returned?.amount ?? Number.NaN, 1);
});

test.each([
  ['long', { qty_long: '0.02', qty_short: '0' }],
  ['short', { qty_long: '0', qty_short: '-0.02' }],
])('the payout of a smart copy with a %s position excludes the closing fee', (_, quantities) => {
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'smart_copy',
    ...perpetual,
    status: 'open',
    hm_order_data: {
      status: 'running',
      trade_type: 'futures',
      quote_original_investment: '1000',
      total_profit: '50',
      coins: [{ base: perpetual.base, ...quantities }],
    },
  });
  // The position is worth 1,000 USDT, of which the fee is 0.05%.
  const rates = { price: 50_000, dollarPrice: 1, spotFee: 0.001, spotTakerFee: 0.001, futuresFee: 0.0005 };
  expect(bot && expectedPayout(bot, rates)).toEqual({ sums: [{ coin: 'USDT', amount: 1049.5 }], fee: 0.5 });
});

test('promises no payout for a grid on trial funds, which go back to the exchange', () => {
  const { exchange, priceOf, shown } = open();
  const record = exchange.holdings.toWire(exchange.holdings.create('1', 'gridV3', grid('1000')));
  const amountsOf = (is_trial_fund: boolean) => {
    const bot = shown({ ...record, hm_order_data: { ...record.hm_order_data, is_trial_fund } });
    return expectedPayout(bot, ratesFor(priceOf, btc))?.sums.length;
  };
  expect([amountsOf(false), amountsOf(true)]).toEqual([1, 0]);
});
