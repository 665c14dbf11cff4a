/*
 * Checks that a confirmation sends what its user has agreed to, or nothing if the price or the bot
 * has changed since. Most cases start a bot on the exchange of `exchangeForTests`, render the
 * sheet that an opener has requested, fill it in, move the price and press the button; the
 * requests recorded by `listen` then show what was sent. Others call the change functions directly
 * and move the price inside their question. The tests share the exchange, `price` and
 * `lastStarted`, so prices are read again before each test, and `start` closes the bot that it
 * started before.
 */
import { cleanup, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent, { type UserEvent } from '@testing-library/user-event';
import { defer, firstValueFrom, from, type Observable, of, switchMap } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { botData, isPaused } from '@/bot/card/life';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { botLockKey } from '@/bot/change/changeBot';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { closingOf } from '@/bot/change/close/closings';
import { changeLeverage, leverageCheckAPI, returnedBy } from '@/bot/change/leverage/changeLeverage';
import { closePosition } from '@/bot/change/position/closePosition';
import { reducePosition, reducePositionCheckAPI } from '@/bot/change/position/reduce';
import { readBot } from '@/bot/change/readBot';
import { startNow } from '@/bot/change/start/startFuturesGrid';
import { changeCopyStop } from '@/bot/change/stops/copyStops';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import { copiedPosition } from '@/bot/detail/openPosition';
import { gainOf } from '@/bot/detail/profits';
import { rounds } from '@/bot/detail/records/rounds';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { valuedBot } from '@/bot/live/valuedBots';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { confirmBot } from '@/bot/screens/create/confirmBot';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { isBusy } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { type PriceTrial, tryAllPrices } from '@/change/pricesForTests';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useToasts } from '@/component/toast/toasts';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { Network } from '@/network/request/Network';
import { actionsOf } from './actions/actionsOf';
import * as open from './openers';
import { typedPause } from './pause/typedPause';
import { appendLeg } from './position/appendLeg';

// The sheets in which running bots are changed: the price moves while one is open, and then its user says yes.

const { leg } = vi.hoisted(() => ({
  leg: {
    tab: 'short' as const,
    isOwn: true,
    range: { bottom: '30000', top: '150000', row: '10' },
    gridType: 'arithmetic',
    leverage: 2,
    invest: '250',
  },
}));
// Vitest hoists mocks above the other code of the module, which is why `leg` comes from
// `vi.hoisted`. Just `ask` is replaced, and it answers at once with the second grid of a hedge;
// the module's other exports stay as they are.
vi.mock('@/component/alert/ask', async (load) => ({ ...(await load<object>()), ask: () => of(leg) }));
// Returns undefined until a test gives it an Observable. The tests that add a second grid do so,
// to move the price before the yes.
vi.mock('@/bot/screens/create/confirmBot', () => ({ confirmBot: vi.fn() }));
// Opens nothing, but records the loader and the props, from which `draw` renders the sheet.
vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

const { turn } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

const spot = { base: 'BTC', quote: 'USDT' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const coins = ['BTC', 'ETH', 'SOL'];
const pairs = [perpetual, ...coins.map((base) => ({ base, quote: 'USDT' }))];

/**
 * Latest price of the perpetual pair. `at` derives the prices of spot bots from it too. It is 0
 * until the first `readPrices`, so `at` must not be called while the module loads.
 */
let price = 0;
/**
 * Asks for the price of every pair and also passes it to the ticker socket, so that code which
 * listens there sees the same price as code that asks for it.
 */
const readPrices = async () => {
  for (const pair of pairs) {
    const { base: b, quote: q } = pair;
    const p = await firstValueFrom(querySymbolTicker(b, q));
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]);
    if (pair === perpetual) price = p;
  }
};
/**
 * Multiplies the prices of all coins, so that a basket moves as a whole. The prices are read last,
 * as `price` and the socket would otherwise keep the old ones. Calls add up: 1.05 is undone by 1 /
 * 1.05, not by 0.95.
 */
const move = async (factor: number) => {
  for (const coin of coins) await turn('price', { coin, factor });
  await turn('clock', { shift: 2000 });
  await readPrices();
};
/** Travels as it is typed: without zeros at its end. */
const at = (factor: number) => String(Number((price * factor).toFixed(2)));

// Fills both the list and the map of pairs, and keeps the provider's other values. Prices are read
// again because an earlier test may have moved them.
beforeEach(async () => {
  const symbols = pairs.map(({ base, quote }) => pairForTests(`${base}/${quote}`, { amount: 6 }));
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: symbols,
    symbolMap: new Map(symbols.map((pair) => [pair.symbol, pair])),
  });
  await readPrices();
});

/**
 * Fields that the grids have in common, placed around the price at the time of the call: at
 * 100000, the range goes from 60000 to 140000. A move by 5% therefore stays within it.
 */
const range = (pair: Data) => ({
  ...pair,
  top: at(1.4),
  bottom: at(0.6),
  row: 20,
  grid_type: 'geometric',
  trend: 'long',
  leverage: '2',
});
/**
 * Requests that create the bots. They are functions because their prices depend on the latest one.
 * Where `more` is accepted, it is spread last and can replace any field, even the type.
 */
const bots = {
  spotGrid: (more) => ({
    gridProParam: {
      type: 'grid_v5',
      ...range(spot),
      leverage: '1',
      earn_coin: 'USDT',
      base_total_investment: '0',
      quote_total_investment: '500',
      ...more,
    },
  }),
  futuresGrid: (more) => ({
    gridProParam: { type: 'future_grid_v4', ...range(perpetual), quote_investment: '500', ...more },
  }),
  // Both sides have the same range and investment, and differ in their trend.
  hedge: () => {
    const side = { ...range(perpetual), quote_investment: '300' };
    const short = { ...side, trend: 'short' };
    return { gridProParam: { type: 'future_hedge_grid', ...perpetual, long: side, short } };
  },
  // Has a long side only, so that a test can add the short one.
  halfHedge: () => {
    const long = { ...range(perpetual), quote_investment: '300' };
    return { gridProParam: { type: 'future_hedge_grid', ...perpetual, long } };
  },
  // The shares differ from the equal ones in `portfolio`, so that changing to those is a real
  // change.
  basket: () => ({
    smartRebalance: {
      quote: 'USDT',
      investment: '500',
      portfolio: [
        { base: 'BTC', percent: '0.9' },
        { base: 'ETH', percent: '0.1' },
      ],
      rebalance_enabled: false,
    },
  }),
  smartTrade: () => ({
    smartTradeParams: { ...spot, smart_type: 'smart_trade', buy: '0', amount: '100', profit_stop: '900000' },
  }),
} satisfies Record<string, (more?: Data) => OrderRequest>;

/**
 * Reads the bot again, as records that a test already holds don't show later changes. Throws if
 * there is none, so that a test can't go on without its bot.
 */
const latest = async (known: Parameters<typeof readBot>[0]) => {
  const bot = await firstValueFrom(readBot(known));
  if (!bot) throw new Error('It is gone');
  return bot;
};
/**
 * Outlives a test, so that the next `start` can close this bot. Some tests also use it to get at
 * the bot that `fill` has started.
 */
let lastStarted: ExchangeOrder | undefined;
const start = async (kind: keyof typeof bots, more?: Data) => {
  // The money of the last one pays for the next, unless that has ended by itself.
  if (lastStarted) {
    const fields = closingOf(lastStarted.orderType).fields(lastStarted);
    await firstValueFrom(cancelOrderObservable(lastStarted, fields)).catch(() => {});
  }
  const request: OrderRequest = bots[kind](more);
  const { orderId: id = '', orderType = '' } = await firstValueFrom(createOrder(request));
  // The answer to the creation just supplies the id and the type; the sheets need the whole
  // record.
  lastStarted = await latest({ id, orderType });
  return lastStarted;
};
/**
 * For types that `bots` can't create, such as copies: takes one that already runs. Tests share
 * these bots, so lasting changes to them have to be undone.
 */
const firstOf = async (type: string) => {
  const orderTypes = [type];
  const [bot] = (await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes }))).orders;
  if (!bot) throw new Error(`No ${type} runs`);
  return latest(bot);
};

/** Taps on a button as soon as it can be tapped. */
const tap = async (user: UserEvent, name: RegExp) => {
  // The button is disabled by an attribute, which doesn't keep a click from being dispatched.
  // Without the wait, the click could go nowhere and the test would fail much later.
  const button = await screen.findByRole('button', { name });
  await waitFor(() => expect(button.getAttribute('aria-disabled')).not.toBe('true'));
  await user.click(button);
};
/**
 * Prepares the `choose` of a sheet. The text is a function because `sheets` is built while `price`
 * is still 0. It is called twice, for typing and for the result, so the price must not move in
 * between.
 */
const type =
  (text: () => string, name = /./) =>
  async (user: UserEvent) => {
    // The default pattern fits any field with a name. A sheet with several fields needs a narrower
    // one, as `findByRole` rejects if more than one matches.
    const field = await screen.findByRole('textbox', { name });
    await user.clear(field);
    await user.type(field, text());
    return text();
  };

/**
 * The steps that `fill` takes for a sheet, in this order: get the bot, open the sheet, choose, and
 * find the button.
 */
interface Sheet {
  bot: () => Promise<ExchangeOrder>;
  open: (bot: ExchangeOrder) => unknown;
  /** What its user chooses before the price moves: that is what is sent, in these words. */
  choose: (user: UserEvent) => Promise<string>;
  yes: RegExp;
}

/**
 * The stops lie between the current price and the one after a move. At 100000, a stop-loss is
 * typed as 97000: a rise to 105000 leaves it valid, while a fall to 95000 has already passed it.
 */
const sheets = {
  'the stop-loss of a spot grid': {
    bot: () => start('spotGrid'),
    open: (bot) => open.showSpotGridStop(bot, { type: ChangeTriggerPriceType.stopLoss }),
    choose: type(() => at(0.97)),
    yes: /^Set stop-loss$/,
  },
  'the stop-loss of an older grid': {
    bot: () => start('spotGrid', { type: 'gridV4' }),
    open: (bot) => open.showSpotGridStop(bot, { type: ChangeTriggerPriceType.stopLoss }),
    choose: type(() => at(0.97)),
    yes: /^Set stop-loss$/,
  },
  'the stop-loss of a futures grid': {
    bot: () => start('futuresGrid'),
    open: (bot) => open.ShowGridFuturesSLTPTradingSheet(bot, { side: 'sl' }),
    choose: type(() => at(0.97)),
    yes: /^Set stop-loss$/,
  },
  'the upper stop-loss of a neutral grid': {
    // The upper stop-loss has to be above the grid and within reach of a rise by 5%: at 100000,
    // the grid ends at 103000, the stop is at 104000, and the price moves to 105000.
    bot: () => start('futuresGrid', { trend: 'no_trend', top: at(1.03) }),
    open: (bot) => open.ShowGridFuturesSLTPTradingSheet(bot, { side: 'sl' }),
    choose: type(() => at(1.04), /^Upper/),
    yes: /^Set stop-loss$/,
  },
  'the stop-loss of a hedge': {
    bot: () => start('hedge'),
    open: (bot) => open.showHedgeStop(bot, { side: 'sl', of: 'long' }),
    choose: type(() => at(0.97)),
    yes: /^Set stop-loss$/,
  },
  'the stop-loss of a basket': {
    bot: () => start('basket'),
    open: (bot) => open.showStopPercent(bot, { side: 'stopLoss' }),
    // The user types a loss in percent, and it is sent as a negative fraction: 3 becomes -0.03. A
    // fall of all coins by 5% goes beyond that.
    choose: async (user) => `-0.0${await type(() => '3')(user)}`,
    yes: /^Set stop-loss$/,
  },
  'the take-profit of a copy': {
    // This bot isn't started here and stays for other tests, so its take-profit is removed again
    // when the test ends.
    bot: async () => {
      const bot = await firstOf('copy_bot');
      // It would end with the next rise.
      onTestFinished(
        async () => void (await changeCopyStop(await latest(bot), 'takeProfit', '', () => undefined)),
      );
      return bot;
    },
    open: (bot) => open.showCopyStop(bot, { side: 'takeProfit' }),
    // The take-profit of a copy is an amount of profit, not a price. It is set 3 above the current
    // gain, or to 3 if there is a loss: a gain of 1.5 gives 4.50, and a loss of 2 gives 3.00. The
    // live value is preferred to the one in the record.
    choose: async (user) => {
      const bot = await firstOf('copy_bot');
      const earned = gainOf(valuedBot(bot.id).read() ?? bot)?.profit ?? 0;
      return type(() => (Math.max(0, earned) + 3).toFixed(2))(user);
    },
    yes: /^Set take-profit$/,
  },
  'another trigger': {
    bot: () => start('futuresGrid', { condition: at(0.9) }),
    open: (bot) => open.showTriggerPrice(bot),
    choose: type(() => at(0.97)),
    yes: /^Change the trigger price$/,
  },
  'a start without its trigger': {
    // The take-profit is just above the price. After a rise by 5%, a grid that starts at once
    // would already be beyond it, so that case expects a request about the take-profit as well.
    bot: () => start('futuresGrid', { condition: at(0.8), profit_stop: at(1.03), profit_stop_type: 'price' }),
    open: open.showGridFuturesStartNow,
    // There is nothing to type. The request is recognized by the empty trigger that it contains.
    choose: async () => '{"type":"condition","value":""}',
    yes: /^Start now$/,
  },
  'coins that are sold at once': {
    bot: () => start('smartTrade'),
    open: open.showSellNow,
    // Nothing is chosen here either; the name of a field shows that the request was sent.
    choose: async () => 'hm_order_id',
    yes: /^Sell /,
  },
  'a grid that begins in spite of the price': {
    // The waiting state is made locally: the started grid's record gets another status and a price
    // limit, and is put into the store. At 100000, the limit is 98000, so a rise leaves the price
    // above it, while a fall to 95000 brings it below, and then nothing may be sent.
    bot: async () => {
      const bot = await start('spotGrid');
      const held = { status: 'openPosition', open_position_buy_limit: at(0.98) };
      const hm_order_data = { ...botData(bot), ...held };
      const waiting = convertToExchangeOrder({ ...bot.originOrderData, hm_order_data });
      if (!waiting) throw new Error('This is no grid');
      botOrders.put([waiting]);
      return waiting;
    },
    open: open.showQuicken,
    choose: async () => '0.005',
    yes: /^Start$/,
  },
  'profit that is invested': {
    // The order matters. The price rises first, so that the long grid has a profit; then a
    // stop-loss is set at a positive profit ratio, which that profit has to exceed. The bot is
    // read again at the end, as the record from `start` doesn't contain this stop.
    bot: async () => {
      const bot = await start('futuresGrid');
      await move(1.05);
      await changeStop(bot, 'stop-loss', { stop_type: 'profit_ratio', price: '0.005' }, () => undefined);
      return latest(bot);
    },
    open: open.showReinvestmentSheet,
    // The first tap selects reinvestment. The button that confirms it is a different one, and
    // `fill` looks for that afterwards.
    choose: async (user) => {
      await tap(user, /^Reinvest$/);
      return 'is_reinvest';
    },
    yes: /^Remove the stop-loss and reinvest$/,
  },
} satisfies Record<string, Sheet>;

/**
 * True expects the chosen text, false expects no request, and a string expects that text instead
 * of the chosen one.
 */
type Sent = boolean | string;
/** Whether what was chosen is sent, or what more goes along. */
const cases: [name: keyof typeof sheets, whenHigher: Sent, whenLower: Sent][] = [
  ['the stop-loss of a spot grid', true, false],
  ['the stop-loss of an older grid', true, false],
  ['the stop-loss of a futures grid', true, false],
  ['the stop-loss of a hedge', true, false],
  ['the stop-loss of a basket', true, false],
  ['the take-profit of a copy', false, true],
  ['another trigger', true, true],
  ['a start without its trigger', 'stop-profit', true],
  ['coins that are sold at once', true, true],
  ['a grid that begins in spite of the price', true, false],
  ['profit that is invested', true, false],
];

/** What has been sent since, as it travels. */
const listen = () => {
  // Records the requests from here on, so it has to be called after the bot has been set up. The
  // returned function can be called at any later time and joins what has been sent by then.
  const post = vi.spyOn(Network, 'post');
  // Requests without `once`, such as those for prices, are left out. Some data contains JSON as a
  // string, whose quotes are escaped a second time; without the backslashes, one pattern fits both
  // forms.
  return () =>
    post.mock.calls
      .flatMap(([{ data, once }]) => (once ? [JSON.stringify(data)] : []))
      .join()
      .replaceAll('\\', '');
};

/** Draws the sheet that has been opened last. */
const draw = async () => {
  // Loads the component as the app would, and renders it with the opener's props. `onDone` is
  // replaced by an empty function, so the sheet stays on screen after a change and can still be
  // examined.
  const [load, props] = vi.mocked(openLazySheet).mock.lastCall ?? [];
  const Form = (await load?.())?.default;
  if (!Form) throw new Error('Nothing has opened');
  render(<Form {...props} onDone={() => {}} />);
};

/** Opens a sheet and fills it in; then its button can be tapped. */
const fill = async (name: keyof typeof sheets) => {
  // Stops short of the confirmation, so that a test can change the price or the bot while the
  // filled-in sheet is open.
  const sheet: Sheet = sheets[name];
  const bot = await sheet.bot();
  sheet.open(bot);
  await draw();
  // One that can't be tapped does nothing.
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  const chosen = await sheet.choose(user);
  const yes = await screen.findByRole('button', { name: sheet.yes });
  await waitFor(() => expect(yes.getAttribute('aria-disabled')).not.toBe('true'));
  // The click returns before the change has ended. Once the bot's lock is free, nothing more is to
  // be sent, and the recorded requests can be compared.
  const sayYes = async () => {
    await user.click(yes);
    await waitFor(() => expect(isBusy(botLockKey(bot))).toBe(false));
  };
  return { chosen, sayYes };
};

// Each case runs twice, with a rise and a fall by 5%.
test.each(
  cases.flatMap(([name, whenHigher, whenLower]) => [
    [name, 1.05, whenHigher] as const,
    [name, 0.95, whenLower] as const,
  ]),
)('%s, while the price moves by %d: sent is %s', async (name, factor, isSent) => {
  // `listen` comes after `fill`, as the requests that create the bot would count otherwise.
  const { chosen, sayYes } = await fill(name);
  const sent = listen();
  await move(factor);
  await sayYes();
  // If nothing is to be sent, `said` is the text "false". It isn't part of an empty string, so
  // both comparisons give false, as expected.
  const said = isSent === true ? chosen : String(isSent);
  expect([sent() !== '', sent().includes(said)]).toEqual([Boolean(isSent), Boolean(isSent)]);
});

// Here the price is still fine when the button is pressed, and passes the stop while the change
// asks for prices a last time. The factors match the side on which each stop lies.
test.each([
  ['the stop-loss of a spot grid', 0.95],
  ['the stop-loss of an older grid', 0.95],
  ['the stop-loss of a futures grid', 0.95],
  ['the upper stop-loss of a neutral grid', 1.05],
  ['the stop-loss of a hedge', 0.95],
  ['the stop-loss of a basket', 0.95],
] as const)(
  '%s, which the price passes between the press and the last look: nothing is sent',
  async (name, factor) => {
    const { sayYes } = await fill(name);
    const sent = listen();
    // Taken after `listen`, so this is the spy: requests that are passed on to it are still
    // recorded.
    const { post } = Network;
    let passes: Promise<void> | undefined;
    Network.post = (options) => {
      // Just the first request for tickers after the press is held back. `passes` is set by the
      // time `move` reads prices itself, so those requests go straight through instead of starting
      // another move.
      if (passes || options.once || !options.url.endsWith('get_tickers_index')) return post(options);
      passes = move(factor);
      // The held request is sent once the move is complete, so its answer already has the new
      // price.
      return from(passes).pipe(switchMap(() => post(options)));
    };
    onTestFinished(() => void Object.assign(Network, { post }));
    // Brings the price back to where it was, so that the moves of these cases don't add up.
    onTestFinished(() => move(1 / factor));
    await sayYes();
    // The first value proves that prices were requested after the press. Without it, the test
    // would also pass if the price had never moved.
    expect([passes !== undefined, sent()]).toEqual([true, '']);
  },
);

/** Where it is worse, and what its user has said yes to all the same. */
const trialOf = (
  name: keyof typeof sheets,
  worse: PriceTrial['worse'],
  despite?: PriceTrial['despite'],
): Record<string, PriceTrial> => {
  // A trial can run more than once within a test. The sheet of the previous run has to go first,
  // or two buttons with the same name would be found. `whileReading` then runs between filling in
  // and confirming, when a user would be reading the sheet.
  const act: PriceTrial['act'] = async (whileReading) => {
    cleanup();
    const { sayYes } = await fill(name);
    await whileReading();
    await sayYes();
  };
  // An object with a single entry, so that the calls below can be spread into one list of trials.
  return { [name]: { act, worse, despite } };
};

tryAllPrices(
  {
    ...trialOf('the stop-loss of a spot grid', 0.95),
    ...trialOf('the stop-loss of a futures grid', 0.95),
    ...trialOf('the stop-loss of a hedge', 0.95),
    ...trialOf('the stop-loss of a basket', 0.95),
    ...trialOf('the take-profit of a copy', 1.05),
    // It is waited for from the other side then, and stops in the way of a start go first.
    ...trialOf('another trigger', 0.95, ['worse']),
    ...trialOf('a start without its trigger', 1.05, ['worse']),
    ...trialOf('a grid that begins in spite of the price', 0.95),
    ...trialOf('profit that is invested', 0.95),
    'the second grid of a hedge': {
      worse: 1.05,
      // This change has no sheet to fill in; its question is `confirmBot`. `defer` delays
      // `whileReading` until the question is subscribed to, which is when the user would be
      // looking at it.
      act: async (whileReading) => {
        const bot = await start('halfHedge');
        vi.mocked(confirmBot).mockReturnValue(defer(() => whileReading().then(() => true)));
        await appendLeg(bot, 'short');
      },
    },
  },
  move,
);

// The button in the sheet isn't pressed. `startNow` is called beside it, as if by another device,
// and the open sheet has to replace its button with the message.
test('a sheet ends, and says how things stand, once another device has started the bot', async () => {
  await fill('a start without its trigger');
  const bot = lastStarted;
  if (!bot) throw new Error('No bot waits');
  await startNow(bot, [], () => {});
  await latest(bot);
  await screen.findByText('The bot has started');
  expect(screen.queryByRole('button', { name: 'Start now' })).toBeNull();
});

test('a trigger price that the servers refuse is told as such, and not by a code', async () => {
  const { sayYes } = await fill('another trigger');
  const toasts = renderHook(useToasts);
  // The fault is limited to this bot's trigger price and to one request. It is set after `fill`,
  // so that nothing before the confirmation can use it up.
  const path = `/tradingBotApiHost/future_grid_v4/${lastStarted?.id}/trigger_price/`;
  await turn('faults', { path, kind: 'errorCode', times: 1 });
  await sayYes();
  // The text ends before the apostrophe, so the test doesn't depend on which character is used for
  // it.
  expect(JSON.stringify(toasts.result.current)).toContain('The trigger price couldn');
});

test('prices that were typed for a pause stay until the bot is to pause there', async () => {
  const bot = await start('futuresGrid');
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  // Closes the sheet and opens it again with the bot's latest record, so whatever is still in the
  // field must have been kept outside the component.
  const show = async () => {
    cleanup();
    open.showFuturesPause(await latest(bot));
    await draw();
    return user.click(await screen.findByRole('tab', { name: 'At a price' }));
  };
  const valueOf = (name: RegExp) => screen.getByRole<HTMLInputElement>('textbox', { name }).value;
  await show();
  const typed = at(1.2);
  await user.type(screen.getByRole('textbox', { name: /^Above/ }), typed);
  await show();
  expect(valueOf(/^Above/)).toBe(typed);
  await tap(user, /^Set the prices$/);
  // Once the prices are set, the kept input has to be dropped, or it would reappear the next time.
  await waitFor(() => expect(typedPause.size).toBe(0));
});

test('a spot grid rests only after a yes', async () => {
  const bot = await start('spotGrid');
  // Running the action just requests the sheet. The bot must still be active while the explanation
  // is shown, and pause after the button has been tapped.
  actionsOf(bot)
    .find(({ key }) => key === 'pause')
    ?.run(bot);
  await draw();
  await screen.findByText(/^The bot cancels its orders/);
  expect(isPaused(await latest(bot))).toBe(false);
  await tap(userEvent.setup({ pointerEventsCheck: 0 }), /^Pause$/);
  await waitFor(async () => expect(isPaused(await latest(bot))).toBe(true));
});

/** What a yes promises beside the amount that was typed, as its sheet has told it, until another device changes the bot. */
const promisedSums = {
  'another leverage, and another sum': async (bot) => {
    // The sum is read for the current leverage and passed along with the change, which can then
    // notice that it no longer applies.
    const returned = returnedBy(await firstValueFrom(leverageCheckAPI(bot.id, '4')));
    return () => changeLeverage(bot, { leverage: '4', returned }, () => {});
  },
  'less for the same part': async (bot) => {
    // Half of the position, without its sign, as short positions may be negative: both 0.02 and
    // -0.02 give 0.01.
    const amount = String(Math.abs(bot.exchangeGridV4FuturesOrder?.position ?? 0) / 2);
    const about = { amount, orderId: bot.id };
    const { estimate_investment: freed } = await firstValueFrom(reducePositionCheckAPI(about, bot.orderType));
    return () =>
      reducePosition(
        bot,
        { amount },
        () => of(true),
        () => {},
        { freed },
      );
  },
} satisfies Record<string, (bot: ExchangeOrder) => Promise<() => Promise<ChangeOutcome>>>;

// The sum is read first, then the leverage is changed to 5 behind its back. That change must be
// accepted, as the later refusal would prove nothing otherwise, and `listen` starts after it so
// that its request doesn't count.
test.each(Object.entries(promisedSums))('%s: nothing is sent', async (_, read) => {
  const bot = await start('futuresGrid');
  const sayYes = await read(bot);
  const changed = { leverage: '5', returned: new SafeDecimal(0) };
  expect(await changeLeverage(bot, changed, () => {})).toMatchObject({ end: 'accepted' });
  const sent = listen();
  expect(await sayYes()).toMatchObject({ end: 'refused', error: new OutdatedError() });
  expect(sent()).toBe('');
});

/**
 * Matches an empty text only. The test below also compares with this very object, so its cases
 * must use the constant and not an equal pattern.
 */
const nothing = /^$/;
/**
 * Wraps an answer in the function that a change calls for its question. This lets the test move
 * the price between the question and the answer.
 */
type Yes = <Answer>(answer: Answer) => () => Observable<Answer>;
const rule = { rebalance_enabled: false };
const portfolio = ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' }));
/** These ask once more. */
const asked = {
  'other shares of a basket': async (yes) =>
    changeBasket(await start('basket'), { portfolio, rule }, yes(true)),
  'a bot that is closed': async (yes) =>
    cancelSingleOrder(await start('spotGrid'), { choose: yes(BotOrderCloseModel.NOT_SELL) }),
  'another leverage': async (yes) => {
    const stop = { loss_stop: at(0.65), loss_stop_type: 'price' };
    return changeLeverage(
      await start('futuresGrid', stop),
      { leverage: '40', returned: new SafeDecimal(0) },
      undefined,
      yes(true),
    );
  },
} satisfies Record<string, (yes: Yes) => Promise<ChangeOutcome>>;

test.each<[name: keyof typeof asked, factor: number, sent: RegExp]>([
  ['other shares of a basket', 1.05, /"percent":"0\.5"/],
  ['other shares of a basket', 0.95, /"percent":"0\.5"/],
  ['a bot that is closed', 1.05, /"NOT_SELL"/],
  ['a bot that is closed', 0.95, /"NOT_SELL"/],
  ['another leverage', 1.05, /"leverage":"40"/],
  ['another leverage', 0.95, nothing],
])('%s, while the price moves by %d: sent is %s', async (name, factor, expected) => {
  // Stays empty if the question is never asked. A case that expects a request then fails.
  let sent = () => '';
  const end = await asked[name](
    (answer) => () =>
      defer(async () => {
        // Recording starts when the question is asked, which leaves out the creation of the bot.
        // The answer follows after the move, so the change continues with a price that differs
        // from the one it asked about.
        sent = listen();
        await move(factor);
        return answer;
      }),
  );
  // A refusal must also report that no step was done, so that a change which stopped halfway
  // doesn't pass.
  expect(end).toMatchObject(
    expected === nothing ? { error: new OutdatedError(), done: 0 } : { end: 'accepted' },
  );
  expect(sent()).toMatch(expected);
});

test('the position of a signal that has ended meanwhile is closed no more, and the next one stays', async () => {
  const bot = await firstOf('smart_copy');
  // The copied position of the first round in the list, from freshly read records. Undefined if
  // there is none at the moment.
  const held = async () => {
    const { records } = await firstValueFrom(rounds(bot));
    return copiedPosition(await latest(bot), records[0]);
  };
  // Moves the price step by step until the signal has bought or sold. It gives up after 8 moves,
  // at about 2.14 times the price for a factor of 1.1, and returns the state either way; the
  // caller has to check it.
  const until = async (factor: number, isHeld: boolean) => {
    for (let i = 0; i < 8 && Boolean(await held()) !== isHeld; i += 1) await move(factor);
    return held();
  };
  // A rise opens a position, a fall ends it, and another rise opens the next one. `seen` then
  // belongs to a round that is over, while the same bot holds `next`.
  const seen = await until(1.1, true);
  expect(await until(0.9, false)).toBeUndefined();
  const next = await until(1.1, true);
  if (!seen || !next) throw new Error('The signal has bought nothing');
  expect(await closePosition(bot, seen)).toMatchObject({ end: 'refused' });
  // Compares the round, as a position alone could also be a newer one that was opened after `next`
  // had been closed by mistake.
  expect(await held()).toMatchObject({ round: next.round });
  expect(await closePosition(bot, next)).toMatchObject({ end: 'accepted' });
});

// A small move of 0.1% is tolerated, but one of 5% in either direction is not.
test.each([
  [1.001, true],
  [1.05, false],
  [0.95, false],
])('the second grid of a hedge, while the price moves by %d: sent is %s', async (factor, isSent) => {
  const bot = await start('halfHedge');
  vi.mocked(confirmBot).mockReturnValue(defer(() => move(factor).then(() => true)));
  await appendLeg(bot, 'short');
  // The result is read from the exchange and not from what was sent. A bot without a short side
  // counts as not running.
  const { short } = (await latest(bot)).exchangeGridV4FuturesHedgeGridOrder ?? {};
  expect(short?.isRunning ?? false).toBe(isSent);
});
