/*
 * Checks the content that `botPoster` builds, without rendering a poster. Raw records go through
 * `convertToExchangeOrder`; where a test needs profits, `calcGridOrderProfit` adds them at a fixed
 * price. The resulting bot goes to `botPoster`, and the tests compare the title, tags, rows and
 * figures that it returns. The tests share no bots, as `grid` and `botOf` build a new one for each
 * call, but the flag for demo money is shared and has to be reset.
 */
import { expect, onTestFinished, test } from 'vitest';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { hiddenDemoMode } from '@/futures/account/hiddenDemoMode';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { day } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { botPoster } from './botPoster';

setDependenciesForTests('http://localhost');

/**
 * A long futures grid that opened at 95. At the price of 100 it has a gain; tests that need
 * another result pass it to `calcGridOrderProfit` again with their own price.
 */
const grid = () => {
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_grid_v4',
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    create_time: 1,
    hm_order_data: {
      status: 'running',
      top: '110.5',
      bottom: '90.5',
      trend: 'long',
      leverage: 2,
      trx_history: 12,
      quote_investment: '100',
      total_cost: '100',
      margin_balance: '100',
      position: '1',
      position_open_price: '95',
      extra_margin: '0',
      profit_withdrawn: '0',
      profit_reduce: '0',
      profit_reinvest: '0',
    },
  });
  if (!bot) throw new Error('no bot');
  // Calculates the profit at a price of 100.
  return calcGridOrderProfit(bot, 100);
};

test('shows the return without range prices, and marks amounts so that they can be hidden', () => {
  const { main, rows, tags } = botPoster(grid(), { isSecret: false });
  // Checks only the sign and the percent sign, so the exact return isn't fixed here.
  expect(main?.value).toMatch(/^[+-].*%$/);
  expect(tags).toEqual(['Futures grid', 'Long', '2x']);
  // Only the row of the total profit sets `isAmount`. What remains is the duration, then the
  // counter from `trx_history`.
  const visibleRows = rows.filter(({ isAmount }) => !isAmount);
  expect(visibleRows.map(({ title }) => title)).toEqual(['Running for', 'Trades']);
  // The third row is the total profit, which is an amount.
  expect(rows).toHaveLength(3);
  // Looks at `rows` only: `choices` may contain prices, because the user adds those deliberately.
  expect(JSON.stringify(rows)).not.toMatch(/110\.5|90\.5/);
});

test.each([
  ['is waiting for its price', {}],
  ['was closed before its price was reached', { status: 'canceled', create_time: 1, close_time: day }],
])('omits the running time of a bot that %s', (_, record) => {
  const bot = botOf('future_grid_v4', { condition: '50', condition_triggered: false }, record);
  const titles = botPoster(bot, { isSecret: false }).rows.map(({ title }) => title);
  // The title depends on whether the bot still runs, so both variants have to be absent.
  expect(titles.filter((title) => /^(Running|Ran) for$/.test(title))).toEqual([]);
});

test('omits an unknown trade count and end time', () => {
  const closedBot = calcGridOrderProfit(botOf('grid_v5', {}, { status: 'canceled' }), undefined);
  // An empty list means that each source of rows gave nothing: no end time for the duration, no
  // counter in the record, and no known total without a price.
  expect(botPoster(closedBot, { isSecret: false }).rows).toEqual([]);
});

test('shows only the kind of a bot with hidden settings', () => {
  // The pair is missing too, as it is already the title of this unnamed bot, and `botPoster` drops
  // the tag that equals the title.
  expect(botPoster(grid(), { isSecret: true }).tags).toEqual(['Futures grid']);
});

test('marks demo money that is displayed as USDT', () => {
  const demoGrid = { ...grid(), quote: VIRTUAL_CURRENCY };
  hiddenDemoMode.isHiddenDemoMode = true;
  // The flag belongs to the imported module, not to this test. The callback also runs if an
  // expectation fails; otherwise later tests would still see demo mode.
  onTestFinished(() => {
    hiddenDemoMode.isHiddenDemoMode = false;
  });
  // The two values take different paths: `demoTags` supplies the tag for hidden settings, `tagsOf`
  // for visible ones.
  for (const isSecret of [true, false]) expect(botPoster(demoGrid, { isSecret }).tags).toContain('VUSD');
  // The flag is still on here, which shows that it doesn't mark ordinary USDT.
  expect(botPoster(grid(), { isSecret: false }).tags).not.toContain('VUSD');
});

/** `data`: fields that depend on the type of the bot. `order`: fields that all bots have. */
const botOf = (type: string, data: object, order?: object) => {
  // `order` is spread last, so it can replace defaults such as `status` and `create_time`. `data`
  // can only replace fields within `hm_order_data`. No profit is calculated; tests that need one
  // do it themselves.
  const bot = convertToExchangeOrder({
    hm_order_id: '8',
    hm_order_type: type,
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    create_time: 1,
    hm_order_data: { status: 'running', ...data },
    ...order,
  });
  if (!bot) throw new Error('no bot');
  return bot;
};

test("uses the user's own name for a bot, its public name or its signal as the title, and shows the pair in addition", () => {
  /** Returns the title, and whether the tags contain the pair. */
  const titleOf = (bot: ReturnType<typeof botOf>, isSecret = false) => {
    const { title, tags = [] } = botPoster(bot, { isSecret });
    // The pair is either the title or a tag, never both, so the flag is false exactly where the
    // pair is the title.
    return [title, tags.includes('BTC/USDT')];
  };
  const copy = { signal_name: 'Breakout' };
  expect(titleOf(botOf('grid_v5', {}))).toEqual(['BTC/USDT', false]);
  expect(titleOf(botOf('grid_v5', {}, { bot_name: 'Calm tide' }))).toEqual(['Calm tide', true]);
  expect(titleOf(botOf('grid_v5', {}, { bot_name: 'Calm tide', customize_name: 'Mine' }))).toEqual([
    'Mine',
    true,
  ]);
  expect(titleOf(botOf('smart_copy', copy))).toEqual(['Breakout', true]);
  // The signal's name counts as a setting: if settings are hidden, the title falls back to the
  // pair.
  expect(titleOf(botOf('smart_copy', copy), true)).toEqual(['BTC/USDT', false]);
});

test.each([
  [undefined, ['Futures', '5x']],
  ['trader_copy', ['Futures']],
])(
  'shows the market of a futures copy, and its leverage unless it follows a trader (%s)',
  (cate_type, lastTags) => {
    // The leveraged token comes first, so the 5x has to be found in the second coin.
    const coins = [
      // A leveraged token has no leverage of its own.
      { base: 'BTC3L', is_leverage: true },
      { base: 'BTC', leverage: '5' },
    ];
    const copy = botOf('smart_copy', { market: 'perpFutures', trade_type: 'futures', cate_type, coins });
    const { tags = [] } = botPoster(copy, { isSecret: false });
    // Compares the end of the list only. For `trader_copy`, "Futures" has to be the last tag, so
    // no leverage can follow it.
    expect(tags.slice(-lastTags.length)).toEqual(lastTags);
  },
);

test('shows the coins of a basket by size, unless its settings are hidden', () => {
  // The shares ascend, so the expected order can't result from keeping the order of the record.
  const shares = { BTC: 0.1, ETH: 0.2, SOL: 0.3, DOGE: 0.4 };
  const portfolio = Object.entries(shares).map(([base, percent]) => ({ base, percent }));
  const basket = botOf('smart_rebalance', { portfolio: [...portfolio, { base: 'XRP', is_deleted: true }] });
  expect(botPoster(basket, { isSecret: false }).coins).toEqual(['DOGE', 'SOL', 'ETH', 'BTC']);
  // `choices` are rows that the user can add to the poster.
  expect(botPoster(basket, { isSecret: true })).toMatchObject({ coins: undefined, choices: undefined });
});

test('shows a copied group with the name its leader chose', () => {
  // Both names in the record are "Mine", so the expected title can only come from `nameByLeader`.
  const group = botOf('order_group', { name: 'Mine' }, { customize_name: 'Mine' });
  expect(botPoster(group, { isSecret: false, nameByLeader: 'Calm tide' }).title).toBe('Calm tide');
});

test('shows the yearly rate of an arbitrage, based on the payments of one week', () => {
  // 0.00001 BTC three times a day at 100,000 USDT are 1,095 USDT a year for an investment of 10,000.
  const payments = { investment: '10000', average_7days: '0.00001' };
  const bot = calcGridOrderProfit(botOf('cm_fsa', payments), 100_000);
  expect(botPoster(bot, { isSecret: false }).main).toMatchObject({ value: '+10.95%', tone: 'rise' });
  // The first day is too short to project a yearly rate.
  const newBot = { ...bot, timestamp: Date.now() };
  // A start time of now is within the first 7 days, so `botPoster` uses the total return, if there
  // is one, instead of the weekly rate.
  expect(botPoster(newBot, { isSecret: false }).main?.value).not.toBe('+10.95%');
});

test('shows a yearly return for profits only', () => {
  const yearOf = (price: number) => {
    const bot = calcGridOrderProfit(grid(), price);
    // A fixed period of 30 days makes the projection independent of the time at which the test
    // runs.
    const closeTimestamp = bot.timestamp + 30 * day;
    return botPoster({ ...bot, isRunning: false, closeTimestamp }, { isSecret: false }).alternatives;
  };
  // The position was opened at 95.
  expect(yearOf(100)).toMatchObject([{ label: 'Total per year', tone: 'rise' }]);
  // At 90 the long position has lost money, and `yearlyReturnOf` requires a percentage above 0.
  expect(yearOf(90)).toEqual([]);
});

test('projects no yearly return of a single position', () => {
  const position = { quote_invest: '100', quote_amount: '120', transfer_in: '0', transfer_out: '0' };
  const ended = botOf('futures_lite', position, { status: 'closed', close_time: 2 * day });
  const { main, alternatives } = botPoster(calcGridOrderProfit(ended, 100), { isSecret: false });
  // 120 returned for 100 invested is a gain of 20%. The position has a return and an end time, yet
  // gets no yearly figure.
  expect([main?.value, alternatives]).toEqual(['+20.00%', []]);
});

test('shows the profit of a sale in relation to its trigger price', () => {
  const mainOf = (data: object) => {
    const sale = botOf('trailingStop', { trigger: '2', amount: '10', ...data }, { status: 'closed' });
    // The price of 3 doesn't determine the result: the recorded profit of 1 is divided by 10 × 2 =
    // 20, which gives 5%.
    return botPoster(calcGridOrderProfit(sale, 3), { isSecret: false }).main;
  };
  // A profit of 1 from selling 10 coins at 2. With `buy: '0'`, these are coins that the user already had, whose cost is unknown.
  expect(mainOf({ buy: '0', trailing_stop_profit: '1' })).toMatchObject({
    label: 'Above its trigger price',
    value: '+5.00%',
    tone: 'rise',
  });
  // Without a recorded profit there is no percentage, and `botPoster` then leaves out the main
  // figure instead of showing a placeholder.
  expect(mainOf({ buy: '0' })).toBeUndefined();
});
