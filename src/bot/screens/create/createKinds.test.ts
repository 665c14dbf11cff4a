/*
 * Tests, without a page, how existing bots are turned into new ones. `kindOfOrder` selects the
 * kind for an order, the two `draftOf` functions copy its settings into a draft, and the draft
 * becomes a request or a summary. Many cases concern what must not be copied as it is, such as
 * reached triggers or stops that would end the new bot. The last table covers the validation of
 * stop prices.
 */
import { expect, test } from 'vitest';
import { getCreateOrderRequest } from '@/bot/grid/spotGrid';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';
import type { Data } from '@/network/answer/fields';
import { botKinds, findBotKind, kindOfOrder } from './botKinds';
import { draftOf as draftOfFutures } from './futuresGrid/futuresDraft';
import { futuresGridRequest } from './futuresGrid/futuresGridRequest';
import { futuresGridSummary } from './futuresGrid/futuresGridSummary';
import { noStop } from './grid/copiedStops';
import { draftOf, gridSettingsOf } from './grid/gridDraft';
import { gridSummary } from './grid/gridSummary';
import { stopLossProblem, takeProfitProblem } from './grid/stopProblem';

/**
 * The type goes to the top level of the record and the remaining fields into `hm_order_data`. The
 * pair is BTC/USDT regardless of `data`, so tests that need another pair change the order
 * afterwards or convert a record themselves. A `create_time` in `data` replaces the default of 1.
 */
const orderOf = ({ hm_order_type, ...data }: Data) => {
  const order = convertToExchangeOrder({
    hm_order_type,
    hm_order_id: '7',
    base: 'BTC',
    quote: 'USDT',
    hm_order_data: { create_time: 1, ...data },
  });
  // Fails at the fixture, and spares the tests a check for undefined.
  if (!order) throw new Error('no order');
  return order;
};

test('keys of kinds are unique', () => {
  // A set drops duplicates, so a repeated key would make it smaller than the list.
  expect(new Set(botKinds.map(({ key }) => key)).size).toBe(botKinds.length);
  // Links also contain types of bots.
  expect(findBotKind('martingale')?.key).toBe('martingale_single');
  // An unknown key gives undefined rather than a default kind, so callers have to handle it.
  expect(findBotKind('unheard_of')).toBeUndefined();
});

test.each<[Data, string]>([
  [{ hm_order_type: 'grid_v5' }, 'grid_v5'],
  [{ hm_order_type: 'gridV3' }, 'grid_v5'],
  [{ hm_order_type: 'martingale', sub_type: 'normal', is_multi: true }, 'martingale_multi'],
  [{ hm_order_type: 'martingale', sub_type: 'normal' }, 'martingale_single'],
  [{ hm_order_type: 'martingale', is_multi: true }, 'martingale_multi'],
  [{ hm_order_type: 'martingale', sub_type: 'smart_trade' }, 'martingale_smart_trade'],
  [{ hm_order_type: 'smart_rebalance', sub_type: 'double_coins' }, 'smart_rebalance_double_coins'],
  [{ hm_order_type: 'smartTrade', smart_type: 'smart_trade_sell_only' }, 'trailingSell'],
  [{ hm_order_type: 'smartTrade', smart_type: 'smart_trade_buy_only' }, 'trailingBuy'],
  [{ hm_order_type: 'smartTrade' }, 'smartTrade'],
])('a bot with %j is created again as %s', (data, key) => {
  // The type alone doesn't identify martingales and smart trades. `is_multi`, `sub_type` or
  // `smart_type` decides between kinds that share a type. `is_multi` is sufficient without a
  // `sub_type`, and a `smartTrade` without a `smart_type` remains a `smartTrade`.
  expect(kindOfOrder(orderOf(data))?.key).toBe(key);
});

// The ETH/BTC pair has a form of its own.
test.each([
  ['ETH.PERP', 'BTC', 'FuturesMoonGridForEB'],
  ['ETH.PERP', 'USDT', 'FuturesMoonGrid'],
  ['BTC.PERP', 'BTC', 'FuturesMoonGrid'],
])('a moon grid on %s/%s is created again as %s', (base, quote, key) => {
  const order = orderOf({ hm_order_type: 'future_grid_v4', cate_type: 'FUTURES_MOON' });
  // The pair is replaced after the conversion, because `orderOf` fixes it to BTC/USDT. Only
  // ETH.PERP together with BTC selects the separate form; either coin with another partner
  // doesn't.
  expect(kindOfOrder({ ...order, base, quote })?.key).toBe(key);
});

/**
 * Shared by the tests below, which spread it and override single fields. `row` is a number here,
 * but a string in the draft, as the form edits text.
 */
const grid = { hm_order_type: 'grid_v5', top: '200', bottom: '100', row: 10, grid_type: 'geometric' };
const moving = {
  moving_indicator_type: 'sma',
  moving_indicator_interval: '1m',
  moving_indicator_param: '60',
  moving_trailing_up_param: 0.005,
};
/**
 * The key is in the list, so the lookup can't return undefined here.
 */
const kind = findBotKind('grid_v5')!;

test('copies the settings of a grid, without its investment and a trigger price that was reached', () => {
  // The two stops are of different sorts. The stop-loss is a price and fills `level`, with its
  // delay turned from 60 into text. The take-profit is a ratio, which has no price, so `level`
  // stays empty and `copied` keeps the ratio. The trigger of 150 is dropped because
  // `condition_triggered` is set.
  const order = orderOf({
    ...grid,
    quote_total_investment: '500',
    condition: '150',
    condition_triggered: true,
    loss_stop: '90',
    loss_stop_delay: 60,
    close_sell_model_loss_stop: 'NOT_SELL',
    profit_stop: '0.1',
    profit_stop_type: 'profit_ratio',
    ...moving,
  });
  const draft = draftOf({ kind, seed: { order } });
  expect(draft).toMatchObject({
    isCustom: true,
    range: { bottom: '100', top: '200', row: '10' },
    gridType: 'geometric',
    invest: '',
    trigger: '',
    stopLoss: { level: '90', delay: '60', closeModel: 'NOT_SELL' },
    takeProfit: { level: '', copied: { kind: 'profit_ratio', profit: '0.1' } },
  });
  // The settings have one field for both sorts of stops, and `tpStopType` tells how to read it:
  // the 0.1 in `takeProfitPrice` is a profit of 10%, not a price.
  const symbol = pairForTests('BTC/USDT');
  // The opening limit is typed as a percentage, and sent as a fraction.
  expect(
    gridSettingsOf(
      { ...draft, openingLimit: '5' },
      { bottom: '100', top: '200', row: '10' },
      { kind, symbol },
    ),
  ).toMatchObject({
    botType: 'grid_v5',
    earnCoin: 'USDT',
    openPriceLimit: '0.05',
    tpStopType: 'profit_ratio',
    takeProfitPrice: '0.1',
    movingTrailingUpParam: 0.005,
  });
});

test('copies a profit-based stop-loss and a trailing range, and shows them in the summary', () => {
  const order = orderOf({ ...grid, loss_stop: '-0.2', loss_stop_type: 'profit_ratio', ...moving });
  const symbol = pairForTests('BTC/USDT');
  // The investment isn't copied, so it is filled in as the user would do.
  const draft = { ...draftOf({ kind, seed: { order } }), invest: '1000' };
  // The price of 150 lies inside the range of 100 to 200, and the fee is a fraction, 0.1%.
  const form = {
    ...gridSettingsOf(draft, { bottom: '100', top: '200', row: '10' }, { kind, symbol }),
    currentPrice: '150',
    fee: '0.001',
  };
  const request = getCreateOrderRequest(form);
  expect(request).toMatchObject({ loss_stop: '-0.2', loss_stop_type: 'profit_ratio', ...moving });
  // The summary is built from the request, so it shows what would be sent. The ratio of -0.2
  // appears as -20%, and it counts as a stop-loss, so the note about a missing one is left out.
  const { rows, notes } = gridSummary({ gridProParam: request }, form);
  expect(rows.find(({ title }) => title === 'trade_stop_loss')?.value).toContain('-20%');
  expect(notes).not.toContain('bot_grid_confirm_no_stop');
  // Grids with a loan only support stop prices.
  const loanKind = findBotKind('gridLeverage')!;
  expect(draftOf({ kind: loanKind, seed: { order } })).toMatchObject({ stopLoss: { level: '' } });
});

test('does not copy a stop-loss that has secured a profit, as it would end the new bot', () => {
  // A positive `loss_stop` is a profit: this bot would end once its profit falls to 5%. A new bot
  // starts at about zero, which is already below that.
  const stop = { loss_stop: '0.05', loss_stop_type: 'profit_ratio' };
  expect(draftOf({ kind, seed: { order: orderOf({ ...grid, ...stop }) } }).stopLoss).toEqual(noStop);
  // Futures drafts express a missing stop as undefined, whereas spot drafts use `noStop`. Both
  // have to drop it.
  const futures = {
    kind: findBotKind('future_grid_v4')!,
    symbol: pairForTests('BTC.PERP/USDT'),
    params: {},
    seed: { order: orderOf({ ...grid, ...stop, hm_order_type: 'future_grid_v4', trend: 'long' }) },
  };
  expect(draftOfFutures(futures).stopLoss).toBeUndefined();
});

test("converts a stop amount of another user's bot into a ratio of its investment", () => {
  // A loss of 50 on a cost of 1,000 is -50 / 1,000 = -0.05. The amount only makes sense with the
  // original investment, which isn't copied from another user. For the user's own bot, the amount
  // stays as it is.
  const stop = { loss_stop: '-50', loss_stop_type: 'profit_amount', total_cost: '1000' };
  const spot = orderOf({ ...grid, ...stop });
  expect(draftOf({ kind, seed: { order: spot } }).stopLoss).toMatchObject({
    copied: { kind: 'profit_amount', profit: '-50' },
  });
  // Marks the order as the bot of another user, which triggers the conversion into a ratio.
  const publishedSeed = (order: ExchangeOrder) => ({ seed: { order: { ...order, isPublished: true } } });
  expect(draftOf({ kind, ...publishedSeed(spot) }).stopLoss).toMatchObject({
    copied: { kind: 'profit_ratio', profit: '-0.05' },
  });
  // Without an investment, the ratio can't be calculated.
  expect(
    draftOf({ kind, ...publishedSeed(orderOf({ ...grid, ...stop, total_cost: '0' })) }).stopLoss,
  ).toEqual(noStop);

  // Futures drafts keep the ratio in `price`, with `stop_type` telling that it isn't one.
  const futures = orderOf({ ...grid, ...stop, hm_order_type: 'future_grid_v4', trend: 'long' });
  const source = {
    kind: findBotKind('future_grid_v4')!,
    symbol: pairForTests('BTC.PERP/USDT'),
    params: {},
    ...publishedSeed(futures),
  };
  expect(draftOfFutures(source).stopLoss).toMatchObject({ price: '-0.05', stop_type: 'profit_ratio' });
});

test('copies the number of trades after which a coin-margined neutral grid ends', () => {
  const [base, quote] = ['USDT.PERP', 'BTC'];
  // `profit_stop` is the number of trades. It is sent like a price.
  const data = { trend: 'no_trend', profit_stop: '50', top: '0.00002', bottom: '0.00001' };
  // Converted directly, as `orderOf` would set the pair to BTC/USDT.
  const order = convertToExchangeOrder({
    hm_order_type: 'future_grid_v4',
    base,
    quote,
    hm_order_data: data,
  })!;
  // `as const` keeps the literal type of the mode, which would otherwise widen to string.
  const options = { futuresMode: 'coin_margin' } as const;
  const symbol = pairForTests(`${base}/${quote}`, { options });
  const futures = findBotKind('future_grid_v4')!;
  // `range` is optional in a draft. It is taken out and put back as a defined value, which holds
  // here because the record has a top and a bottom. The last argument of the request, 0.000015, is
  // a price inside that range.
  const { range, ...draft } = draftOfFutures({ kind: futures, symbol, params: {}, seed: { order } });
  expect(futuresGridRequest('future_grid_v4', { ...draft, range: range! }, symbol, '0.000015')).toMatchObject(
    {
      ...data,
      profit_stop_type: 'price',
    },
  );
});

test.each([
  ['0.005', true],
  // The record keeps the other settings after the range has stopped moving.
  ['0', false],
])('a futures grid with a trailing distance of %s has a moving range: %s', (distance, isMoving) => {
  // The distance comes after `moving` and so replaces its 0.005. With 0, the indicator settings
  // are still in the record, so their presence alone must not count as a moving range.
  const data = { ...grid, trend: 'long', ...moving, moving_trailing_up_param: distance };
  const order = orderOf({ ...data, hm_order_type: 'future_grid_v4' });
  const symbol = pairForTests('BTC.PERP/USDT');
  const futures = { kind: findBotKind('future_grid_v4')!, symbol, params: {}, seed: { order } };
  expect(draftOfFutures(futures).isMoving).toBe(isMoving);
  const { rows } = futuresGridSummary({ gridProParam: data }, { symbol, displayedPair: symbol });
  // Comparing the value with undefined covers both a missing row and a row without a value.
  expect(rows.find(({ title }) => title === 'futures_grid_moving')?.value !== undefined).toBe(isMoving);
});

test('suggested grids are arithmetic, and grids of on-chain pairs have a category of their own', () => {
  const order = orderOf(grid);
  const draft = draftOf({ kind, seed: { order } });
  const range = { bottom: '100', top: '200', row: '10' };
  // Varies only the tags and `isCustom`, so that differences in the results come from these two.
  const ofPair = (tags: string[], isCustom: boolean) =>
    gridSettingsOf({ ...draft, isCustom }, range, { kind, symbol: pairForTests('MEW/USDT', { tags }) });
  // The draft is geometric in all calls, copied from the order. A custom grid keeps this, while a
  // suggested one becomes arithmetic in spite of it.
  expect(ofPair([], true)).toMatchObject({ gridType: 'geometric' });
  expect(ofPair([], true).cat_type).toBeUndefined();
  // `isCustom: false` is a suggested grid. `SNAR_LOW` marks meme coins, which are traded on-chain.
  expect(ofPair([ExchangeSymbolTags.SNAR_LOW], false)).toMatchObject({
    gridType: 'arithmetic',
    cat_type: 'MEME_GRID',
  });
});

test('creates the oldest kinds of grids again as new ones with the same settings', () => {
  const order = orderOf({ ...grid, hm_order_type: 'gridClassic' });
  expect(draftOf({ kind: kindOfOrder(order)!, seed: { order } })).toMatchObject({
    isCustom: true,
    range: { bottom: '100', top: '200', row: '10' },
  });
});

test('copies coin, direction and leverage of a loan grid', () => {
  // The invested coin is USDT, the quote of the pair, so `investsBase` is false. The leverage is
  // text in the record and a number in the draft.
  const order = orderOf({
    ...grid,
    hm_order_type: 'gridLoan',
    earn_coin: 'USDT',
    trend: 'short',
    leverage: '2',
  });
  const draft = draftOf({ kind: findBotKind('gridLoan')!, seed: { order } });
  expect(draft).toMatchObject({ investsBase: false, trend: 'short', leverage: 2, invest: '' });
});

test('copies the direction of a short leverage grid from its type', () => {
  // The record has no `trend`, so `short` can only come from the type. `kindOfOrder` has to find a
  // kind for this older type as well.
  const order = orderOf({ ...grid, hm_order_type: 'gridLeverageShort' });
  expect(draftOf({ kind: kindOfOrder(order)!, seed: { order } })).toMatchObject({ trend: 'short' });
});

/**
 * An empty `trigger` means that the bot starts at once, so stops are compared with the current
 * price of 150.
 */
const long = { trend: 'long', trigger: '', current: '150', bottom: '100', top: '200' };
/**
 * The mirror image of a long grid: the stop-loss has to be above the price and the take-profit
 * below it.
 */
const short = { ...long, trend: 'short' };
// The error texts end with 1 for the price range, 2 for the current price, and 3 for the trigger price.
test.each([
  [stopLossProblem, '149.99', long, undefined],
  // A stop that is already reached would end the bot immediately.
  [stopLossProblem, '150', long, 'grid_bullish_stop_loss_error_2'],
  [stopLossProblem, '141', { ...long, trigger: '140' }, 'grid_bullish_stop_loss_error_3'],
  [stopLossProblem, '50', { ...long, liquidation: { at: '62.5' } }, 'running_liquidation_before_stop'],
  [stopLossProblem, '150.01', short, undefined],
  [stopLossProblem, '370', { ...short, liquidation: { at: '360' } }, 'running_liquidation_before_stop'],
  [stopLossProblem, '150', short, 'grid_bearish_stop_loss_error_2'],
  // Above the current price, but below the range.
  [stopLossProblem, '95', { ...short, current: '90' }, 'grid_bearish_stop_loss_error_1'],
  [takeProfitProblem, '150', long, 'grid_bullish_take_profit_error_2'],
  // With a trigger price, the current price doesn't matter.
  [takeProfitProblem, '141', { ...long, trigger: '140' }, undefined],
  [takeProfitProblem, '140', { ...long, trigger: '140' }, 'grid_bullish_take_profit_error_3'],
  [takeProfitProblem, '150', short, 'grid_bearish_take_profit_error_2'],
  [takeProfitProblem, '160', { ...long, current: undefined }, undefined],
])('%o for %s with %j returns %s', (problemOf, level, subject, problem) => {
  // A level equal to the price it is compared with counts as reached: 150 is rejected and 149.99
  // accepted for a long stop-loss. A stop beyond the liquidation price would never be reached, so
  // 50 is rejected with a liquidation at 62.5 for a long grid, and 370 with one at 360 for a short
  // grid. Without a current price or trigger there is nothing to compare, so a take-profit of 160
  // passes.
  expect(problemOf(level, subject)).toBe(problem);
});
