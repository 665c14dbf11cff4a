import { expect, test } from 'vitest';
import type { Figure } from '@/bot/card/BotPresentation';
import { totalProfitOf } from '@/bot/profit/totals';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { openWithLoan } from '../../../../sandbox/exchange/futures/loan';
import { formatMoney, money } from '../../../../sandbox/exchange/money';
import { groupToWire } from '../../../../sandbox/exchange/services/orderGroups';
import type { JsonObject } from '../../../../sandbox/market/wire';
import { closingOf } from './closings';
import { closingSheetOf } from './closingSheet';
import { expectedPayout } from './expectedPayout';
import { finalPayout } from './finalPayout';
import { payoutRows } from './payoutRows';
import {
  amountsIn,
  btc,
  creationRequests,
  futuresGridRequest,
  gridRequest,
  openExchange,
  perpetual,
  ratesFor,
} from './payoutsForTests';

interface LentPosition {
  /** Fields of the request that say who pays for the position. */
  funding: JsonObject;
  /** The exchange keeps the profit, too, and not only the money that it has lent. */
  isProfitForExchange: boolean;
  /** Change of the price before the position is closed. */
  priceFactor: number;
}

/** Opens a one-click position with the exchange's money, and closes it. Returns the real payout, and what the app shows of it. */
const closeLentPosition = ({ funding, isProfitForExchange, priceFactor }: LentPosition) => {
  const { exchange, priceOf, advanceMarket, toDisplayedBot } = openExchange();
  const { holdings, ledger } = exchange;
  const availableBalance = () => Number(formatMoney(ledger.balance('1/spot', 'USDT')));
  const before = availableBalance();
  const position = openWithLoan(
    exchange,
    '1',
    { coin: 'USDT', amount: money(1000), isProfitForExchange },
    () => holdings.create('1', 'futures_lite', { ...creationRequests.futures_lite, ...funding }),
  );
  advanceMarket(priceFactor);
  const running = toDisplayedBot(holdings.toWire(position));
  const { rows } = closingSheetOf(running, ratesFor(priceOf, perpetual));
  const returned = rows.find(({ about }) => about === 'returned')?.value;
  holdings.act('1', position.id, 'cancel', {});
  const ended = toDisplayedBot(holdings.toWire(position));
  return {
    payout: availableBalance() - before,
    /** In the sheet in which the user confirms the closing. */
    promisedPayout: returned === undefined ? undefined : amountsIn(returned)[0]?.amount,
    profit: totalProfitOf(ended)?.profit,
    /** In the message after the closing. */
    reportedPayout: finalPayout(ended, running)?.amount,
  };
};

test.each([
  ['a gain', 1.1],
  ['a loss', 0.9],
])('a one-click position that a bonus has paid for pays out its profit after %s', (_, priceFactor) => {
  const { payout, ...shownAmounts } = closeLentPosition({
    funding: { is_bonus: true },
    isProfitForExchange: false,
    priceFactor,
  });
  expect(shownAmounts).toEqual({
    promisedPayout: expect.closeTo(payout, 1),
    // The exchange covers losses.
    profit: expect.closeTo(payout, 6),
    // For bonuses, the message only shows the profit.
    reportedPayout: undefined,
  });
});

test('closing a position of prop trading promises no payout', () => {
  const closed = closeLentPosition({
    funding: { investment_from: 'FUTURES_LITE_PROP_TRADING_REAL' },
    isProfitForExchange: true,
    priceFactor: 1.1,
  });
  expect(closed).toMatchObject({ payout: 0, promisedPayout: undefined, reportedPayout: undefined });
});

test.each([
  ['a gain', 1.1],
  ['a loss', 0.9],
])('a group pays out the sum of its bots in its own coin, without bonuses, after %s', (_, factor) => {
  const { exchange, priceOf, advanceMarket, toDisplayedBot } = openExchange();
  const { holdings, ledger } = exchange;
  // `allowed`: no actions, as the user could withdraw the bonus.
  const bonus = { coin: 'USDT', amount: money(1000), allowed: [] };
  const bonusGrid = openWithLoan(exchange, '1', bonus, () =>
    holdings.create('1', 'future_grid_v4', {
      ...futuresGridRequest,
      trend: 'long',
      investment_from: 'FUTURE_GRID_BONUS',
    }),
  );
  const members = [
    ...(['grid_v5', 'smart_rebalance', 'martingale'] as const).map((type) =>
      holdings.create('1', type, creationRequests[type] ?? {}),
    ),
    bonusGrid,
  ];
  const group = { id: 'g', userId: '1', name: 'All', createTime: 1, closeTime: 0, members };
  advanceMarket(factor);
  const bot = toDisplayedBot(groupToWire(exchange, group));
  const [closeMode] = closingSheetOf(bot, { ...ratesFor(priceOf), bonusBotIds: [bonusGrid.id] }).options;
  const promised = closeMode?.rows.find(({ about }) => about === 'returned')?.value ?? '';
  const before = Number(formatMoney(ledger.balance('1/spot', 'USDT')));
  for (const { id } of members)
    holdings.act('1', id, 'cancel', closingOf(bot.orderType).fields(bot, closeMode?.key));
  const payout = Number(formatMoney(ledger.balance('1/spot', 'USDT'))) - before;
  expect(amountsIn(promised)).toEqual([{ coin: 'USDT', amount: expect.closeTo(payout, 1) }]);
  const result = () => totalProfitOf(toDisplayedBot(groupToWire(exchange, group)))?.profit;
  const atTheEnd = result();
  // Later prices must not change the profit of closed bots.
  advanceMarket(1.3);
  expect(result()).toBe(atTheEnd);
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
    const { exchange, priceOf, advanceMarket, toDisplayedBot } = openExchange();
    const { holdings } = exchange;
    const bot = holdings.create('1', type, creationRequests[type] ?? {});
    for (const factor of [1.05, 0.96, 1.15]) advanceMarket(factor);
    holdings.act('1', bot.id, 'take_profit', {});
    // The losing side of a hedge loses more than its own funds.
    advanceMarket(1.8);
    // `undefined` closes the whole bot.
    const sides = type === 'future_hedge_grid' ? ([undefined, 'long', 'short'] as const) : [undefined];
    const differences = sides.map((side) => {
      const { rows, options } = closingSheetOf(
        toDisplayedBot(holdings.toWire(bot)),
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
  const { exchange, priceOf, advanceMarket, toDisplayedBot } = openExchange();
  const loan = exchange.holdings.create('1', 'bitfinex_certificate', { ...btc, amount: '1000' });
  advanceMarket(1);
  const { rows } = closingSheetOf(
    toDisplayedBot(exchange.holdings.toWire(loan)),
    ratesFor(priceOf, loan.pair),
  );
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
  const { exchange, priceOf, advanceMarket, toDisplayedBot } = openExchange();
  const record = exchange.holdings.toWire(exchange.holdings.create('1', 'gridV3', gridRequest('1000')));
  const payoutOf = (data: JsonObject) => {
    const bot = toDisplayedBot({ ...record, hm_order_data: { ...record.hm_order_data, ...data } });
    const rates = ratesFor(priceOf, btc);
    const payout = expectedPayout(bot, rates);
    return { sums: payout?.sums.length, rows: payout && payoutRows(bot, payout, rates) };
  };
  expect([payoutOf({}).sums, payoutOf({ is_trial_fund: true }).sums]).toEqual([1, 0]);
  // A lower price is a profit for a grid that counts in the base coin. The leader of a copy gets a share of it in that coin.
  advanceMarket(0.9);
  const copy = { is_trial_fund: true, earn_coin: 'BTC', share_ratio: '0.1', given_share_profit: '0' };
  expect(payoutOf(copy).rows?.at(-1)).toMatchObject({ title: "Leader's share of your profit", unit: 'BTC' });
});
