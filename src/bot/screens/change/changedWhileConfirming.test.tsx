import { render, renderHook, screen, waitFor, cleanup } from '@testing-library/react';
import userEvent, { type UserEvent } from '@testing-library/user-event';
import { firstValueFrom, of, defer, from, type Observable, switchMap } from 'rxjs';
import { beforeEach, expect, test, vi, onTestFinished } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { botLockKey } from '@/bot/change/changeBot';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { closingOf } from '@/bot/change/close/closings';
import { changeLeverage, leverageCheckAPI, returnedAmountOf } from '@/bot/change/leverage/changeLeverage';
import { closePosition } from '@/bot/change/position/closePosition';
import { reducePosition } from '@/bot/change/position/reduce';
import { reducePositionCheckAPI } from '@/bot/change/position/reduceRequests';
import { readBot } from '@/bot/change/readBot';
import { startNow } from '@/bot/change/start/startFuturesGrid';
import { changeCopyStop } from '@/bot/change/stops/copyStops';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import { copiedPosition } from '@/bot/detail/openPosition';
import { rounds } from '@/bot/detail/records/rounds';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import { totalProfitOf } from '@/bot/profit/totals';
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
import * as open from './openers';
import { appendLeg } from './position/appendLeg';

// Sheets that change running bots: the price moves while one is open, and the user confirms afterwards.

/** Settings of a hedge's second grid, as its sheet returns them. */
const { leg } = vi.hoisted(() => ({
  leg: {
    tab: 'short' as const,
    isCustom: true,
    range: { bottom: '30000', top: '150000', row: '10' },
    gridType: 'arithmetic',
    leverage: 2,
    invest: '250',
  },
}));
vi.mock('@/component/alert/showQuestion', async (load) => ({
  ...(await load<object>()),
  showQuestion: () => of(leg),
}));
vi.mock('@/bot/screens/create/confirmBot', () => ({ confirmBot: vi.fn() }));
vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

const spot = { base: 'BTC', quote: 'USDT' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const coins = ['BTC', 'ETH', 'SOL'];
const pairs = [perpetual, ...coins.map((base) => ({ base, quote: 'USDT' }))];

/** Latest price of the perpetual. */
let price = 0;
const readPrices = async () => {
  for (const pair of pairs) {
    const { base: b, quote: q } = pair;
    // Tickers in the format of the server: `b` and `q` are the pair, `p` is the price.
    const p = await firstValueFrom(querySymbolTicker(b, q));
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p, u: p, c: 0 }]);
    if (pair === perpetual) price = p;
  }
};
const movePrice = async (factor: number) => {
  for (const coin of coins) await simulate('price', { coin, factor });
  // Lets the bots trade at the new price.
  await simulate('clock', { shift: 2000 });
  await readPrices();
};
/** Returns a price as it is sent: without trailing zeros. */
const priceAt = (factor: number) => String(Number((price * factor).toFixed(2)));

beforeEach(async () => {
  const symbols = pairs.map(({ base, quote }) => pairForTests(`${base}/${quote}`, { amount: 6 }));
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: symbols,
    symbolMap: new Map(symbols.map((pair) => [pair.symbol, pair])),
  });
  await readPrices();
});

const range = (pair: Data) => ({
  ...pair,
  top: priceAt(1.4),
  bottom: priceAt(0.6),
  row: 20,
  grid_type: 'geometric',
  trend: 'long',
  leverage: '2',
});
const bots = {
  spotGrid: (extraFields) => ({
    gridProParam: {
      type: 'grid_v5',
      ...range(spot),
      leverage: '1',
      earn_coin: 'USDT',
      base_total_investment: '0',
      quote_total_investment: '500',
      ...extraFields,
    },
  }),
  futuresGrid: (extraFields) => ({
    gridProParam: { type: 'future_grid_v4', ...range(perpetual), quote_investment: '500', ...extraFields },
  }),
  hedge: () => {
    const side = { ...range(perpetual), quote_investment: '300' };
    const short = { ...side, trend: 'short' };
    return { gridProParam: { type: 'future_hedge_grid', ...perpetual, long: side, short } };
  },
  halfHedge: () => {
    const long = { ...range(perpetual), quote_investment: '300' };
    return { gridProParam: { type: 'future_hedge_grid', ...perpetual, long } };
  },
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

const readLatest = async (address: Parameters<typeof readBot>[0]) => {
  const bot = await firstValueFrom(readBot(address));
  if (!bot) throw new Error('The bot is gone');
  return bot;
};
let lastStarted: ExchangeOrder | undefined;
const start = async (kind: keyof typeof bots, extraFields?: Data) => {
  // Closes the previous bot to free its investment. That fails if it has already ended.
  if (lastStarted) {
    const fields = closingOf(lastStarted.orderType).fields(lastStarted);
    await firstValueFrom(cancelOrderObservable(lastStarted, fields)).catch(() => {});
  }
  const request: OrderRequest = bots[kind](extraFields);
  const { orderId: id = '', orderType = '' } = await firstValueFrom(createOrder(request));
  lastStarted = await readLatest({ id, orderType });
  return lastStarted;
};
/** Returns a running bot that the sandbox has from the start. */
const firstOf = async (type: string) => {
  const orderTypes = [type];
  const [bot] = (await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes }))).orders;
  if (!bot) throw new Error(`No ${type} runs`);
  return readLatest(bot);
};

/** Taps a button as soon as it is enabled. */
const tap = async (user: UserEvent, name: RegExp) => {
  const button = await screen.findByRole('button', { name });
  await waitFor(() => expect(button.getAttribute('aria-disabled')).not.toBe('true'));
  await user.click(button);
};
/** Replaces the text of a field, and returns the new text. */
const type =
  (text: () => string, name = /./) =>
  async (user: UserEvent) => {
    const field = await screen.findByRole('textbox', { name });
    await user.clear(field);
    await user.type(field, text());
    return text();
  };

interface Sheet {
  bot: () => Promise<ExchangeOrder>;
  open: (bot: ExchangeOrder) => unknown;
  /** Fills in the sheet, and returns a part of the expected request. */
  choose: (user: UserEvent) => Promise<string>;
  /** Label of the button that sends the change. */
  confirmLabel: RegExp;
}

const sheets = {
  'the stop-loss of a spot grid': {
    bot: () => start('spotGrid'),
    open: (bot) => open.showSpotGridStop(bot, { type: ChangeTriggerPriceType.stopLoss }),
    choose: type(() => priceAt(0.97)),
    confirmLabel: /^Set stop-loss$/,
  },
  'the stop-loss of an older grid': {
    bot: () => start('spotGrid', { type: 'gridV4' }),
    open: (bot) => open.showSpotGridStop(bot, { type: ChangeTriggerPriceType.stopLoss }),
    choose: type(() => priceAt(0.97)),
    confirmLabel: /^Set stop-loss$/,
  },
  'the stop-loss of a futures grid': {
    bot: () => start('futuresGrid'),
    open: (bot) => open.ShowGridFuturesSLTPTradingSheet(bot, { side: 'sl' }),
    choose: type(() => priceAt(0.97)),
    confirmLabel: /^Set stop-loss$/,
  },
  'the upper stop-loss of a neutral grid': {
    bot: () => start('futuresGrid', { trend: 'no_trend', top: priceAt(1.03) }),
    open: (bot) => open.ShowGridFuturesSLTPTradingSheet(bot, { side: 'sl' }),
    choose: type(() => priceAt(1.04), /^Upper/),
    confirmLabel: /^Set stop-loss$/,
  },
  'the stop-loss of a hedge': {
    bot: () => start('hedge'),
    open: (bot) => open.showHedgeStop(bot, { side: 'sl', of: 'long' }),
    choose: type(() => priceAt(0.97)),
    confirmLabel: /^Set stop-loss$/,
  },
  'the stop-loss of a basket': {
    bot: () => start('basket'),
    open: (bot) => open.showStopPercent(bot, { side: 'stopLoss' }),
    // The request contains a fraction: 3% are 0.03.
    choose: async (user) => `-0.0${await type(() => '3')(user)}`,
    confirmLabel: /^Set stop-loss$/,
  },
  'the take-profit of a copy': {
    bot: async () => {
      const bot = await firstOf('copy_bot');
      // Removes the take-profit again, as the next price rise would end the bot.
      onTestFinished(
        async () => void (await changeCopyStop(await readLatest(bot), 'takeProfit', '', () => undefined)),
      );
      return bot;
    },
    open: (bot) => open.showCopyStop(bot, { side: 'takeProfit' }),
    choose: async (user) => {
      const bot = await firstOf('copy_bot');
      const profit = totalProfitOf(botWithProfit(bot.id).read() ?? bot)?.profit ?? 0;
      return type(() => (Math.max(0, profit) + 3).toFixed(2))(user);
    },
    confirmLabel: /^Set take-profit$/,
  },
  'a new trigger price': {
    bot: () => start('futuresGrid', { condition: priceAt(0.9) }),
    open: (bot) => open.showTriggerPrice(bot),
    choose: type(() => priceAt(0.97)),
    confirmLabel: /^Change the trigger price$/,
  },
  'an immediate start': {
    bot: () =>
      start('futuresGrid', {
        condition: priceAt(0.8),
        profit_stop: priceAt(1.03),
        profit_stop_type: 'price',
      }),
    open: open.showGridFuturesStartNow,
    // Removing the trigger price starts the bot.
    choose: async () => '{"type":"condition","value":""}',
    confirmLabel: /^Start now$/,
  },
  'an immediate sale': {
    bot: () => start('smartTrade'),
    open: open.showSellNow,
    // The request only contains the bot's id.
    choose: async () => 'hm_order_id',
    confirmLabel: /^Sell /,
  },
  'an early start of a spot grid': {
    // Waits for a better price to start.
    bot: () => start('spotGrid', { open_position_buy_limit: priceAt(0.98) }),
    open: open.showQuicken,
    // Default tolerance of the sheet: 0.5%.
    choose: async () => '0.005',
    confirmLabel: /^Start$/,
  },
  'reinvested profit': {
    bot: async () => {
      const bot = await start('futuresGrid');
      await movePrice(1.05);
      // Reinvesting resets the profit, so this stop-loss at a profit of 0.5% would end the bot. The sheet removes it first.
      await changeStop(bot, 'stop-loss', { stop_type: 'profit_ratio', price: '0.005' }, () => undefined);
      return readLatest(bot);
    },
    open: open.showReinvestmentSheet,
    choose: async (user) => {
      await tap(user, /^Reinvest$/);
      return 'is_reinvest';
    },
    confirmLabel: /^Remove the stop-loss and reinvest$/,
  },
} satisfies Record<string, Sheet>;

/** True if the user's choice is sent, false if nothing is sent, or another text that the requests contain. */
type SentRequests = boolean | string;
/** What the app sends if the price has risen (`sentAfterRise`) or fallen before the user confirms. */
const cases: [name: keyof typeof sheets, sentAfterRise: SentRequests, sentAfterFall: SentRequests][] = [
  // The mocked question confirms that a reached stop ends the bot immediately.
  ['the stop-loss of a spot grid', true, true],
  ['the stop-loss of an older grid', true, true],
  ['the stop-loss of a futures grid', true, true],
  ['the stop-loss of a hedge', true, true],
  ['the stop-loss of a basket', true, false],
  ['the take-profit of a copy', false, true],
  ['a new trigger price', true, true],
  // The price passes the take-profit, which is therefore removed first.
  ['an immediate start', 'stop-profit', true],
  ['an immediate sale', true, true],
  // Below its opening limit, the grid starts by itself.
  ['an early start of a spot grid', true, false],
  // The lower price triggers the stop-loss, which ends the bot.
  ['reinvested profit', true, false],
];

/** Returns a function that joins the changes sent since this call. Requests without `requestId` only read data. */
const recordChanges = () => {
  const post = vi.spyOn(Network, 'post');
  return () =>
    post.mock.calls
      .flatMap(([{ data, once: requestId }]) => (requestId ? [JSON.stringify(data)] : []))
      .join()
      .replaceAll('\\', '');
};

/** Renders the sheet that was opened last. */
const renderSheet = async () => {
  const [load, props] = vi.mocked(openLazySheet).mock.lastCall ?? [];
  const Form = (await load?.())?.default;
  if (!Form) throw new Error('Nothing has opened');
  render(<Form {...props} onDone={() => {}} />);
};

/** Opens a sheet, fills it in and waits until its button is enabled. */
const fill = async (name: keyof typeof sheets) => {
  const sheet: Sheet = sheets[name];
  const bot = await sheet.bot();
  sheet.open(bot);
  await renderSheet();
  // Allows taps on disabled buttons, which have no effect.
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  const expectedPart = await sheet.choose(user);
  const confirmButton = await screen.findByRole('button', { name: sheet.confirmLabel });
  await waitFor(() => expect(confirmButton.getAttribute('aria-disabled')).not.toBe('true'));
  const confirm = async () => {
    await user.click(confirmButton);
    await waitFor(() => expect(isBusy(botLockKey(bot))).toBe(false));
  };
  return { expectedPart, confirm };
};

test.each(
  cases.flatMap(([name, sentAfterRise, sentAfterFall]) => [
    [name, 1.05, sentAfterRise] as const,
    [name, 0.95, sentAfterFall] as const,
  ]),
)('%s: when the price moves by %d before the confirmation, sends %s', async (name, factor, isSent) => {
  const { expectedPart, confirm } = await fill(name);
  const sent = recordChanges();
  await movePrice(factor);
  await confirm();
  const expectedText = isSent === true ? expectedPart : String(isSent);
  expect([sent() !== '', sent().includes(expectedText)]).toEqual([Boolean(isSent), Boolean(isSent)]);
});

test.each([
  ['the stop-loss of a spot grid', 0.95],
  ['the stop-loss of an older grid', 0.95],
  ['the stop-loss of a futures grid', 0.95],
  ['the upper stop-loss of a neutral grid', 1.05],
  ['the stop-loss of a hedge', 0.95],
  ['the stop-loss of a basket', 0.95],
] as const)(
  '%s: sends nothing if the price passes it between the tap and the final check',
  async (name, factor) => {
    const { confirm } = await fill(name);
    const sent = recordChanges();
    // The price moves with the first price request after the tap.
    const { post } = Network;
    let passes: Promise<void> | undefined;
    Network.post = (options) => {
      if (passes || options.once || !options.url.endsWith('get_tickers_index')) return post(options);
      passes = movePrice(factor);
      return from(passes).pipe(switchMap(() => post(options)));
    };
    onTestFinished(() => void Object.assign(Network, { post }));
    onTestFinished(() => movePrice(1 / factor));
    await confirm();
    expect([passes !== undefined, sent()]).toEqual([true, '']);
  },
);

/** Test case that fills in a sheet, and confirms after the price has changed. */
const trialOf = (
  name: keyof typeof sheets,
  events: Pick<PriceTrial, 'worse' | 'despite'>,
): Record<string, PriceTrial> => {
  const act: PriceTrial['act'] = async (whileReading) => {
    cleanup();
    const { confirm } = await fill(name);
    await whileReading();
    await confirm();
  };
  return { [name]: { act, ...events } };
};

// Each change must send nothing if the price fails to load, or if it moves against the user by 5% (`worse`: the factor). `despite`
// lists the events after which the request is sent nevertheless.
tryAllPrices(
  {
    ...trialOf('the stop-loss of a spot grid', { worse: 0.95, despite: ['worse'] }),
    ...trialOf('the stop-loss of a futures grid', { worse: 0.95, despite: ['worse'] }),
    ...trialOf('the stop-loss of a hedge', { worse: 0.95, despite: ['worse'] }),
    ...trialOf('the stop-loss of a basket', { worse: 0.95 }),
    ...trialOf('the take-profit of a copy', { worse: 1.05 }),
    // The direction of the trigger is adjusted, and stops that prevent the start are removed first.
    ...trialOf('a new trigger price', { worse: 0.95, despite: ['worse'] }),
    ...trialOf('an immediate start', { worse: 1.05, despite: ['worse'] }),
    ...trialOf('an early start of a spot grid', { worse: 0.95 }),
    ...trialOf('reinvested profit', { worse: 0.95 }),
    'the second grid of a hedge': {
      worse: 1.05,
      act: async (whileReading) => {
        const bot = await start('halfHedge');
        vi.mocked(confirmBot).mockReturnValue(defer(() => whileReading().then(() => true)));
        await appendLeg(bot, 'short');
      },
    },
  },
  movePrice,
);

test('shows that the bot has started after another device started it', async () => {
  await fill('an immediate start');
  const bot = lastStarted;
  if (!bot) throw new Error('No bot waits');
  await startNow(bot, [], () => {});
  await readLatest(bot);
  await screen.findByText('The bot has started');
  expect(screen.queryByRole('button', { name: 'Start now' })).toBeNull();
});

test('shows a specific message if the server rejects a trigger price', async () => {
  const { confirm } = await fill('a new trigger price');
  const toasts = renderHook(useToasts);
  const path = `/tradingBotApiHost/future_grid_v4/${lastStarted?.id}/trigger_price/`;
  await simulate('faults', { path, kind: 'errorCode', times: 1 });
  await confirm();
  expect(JSON.stringify(toasts.result.current)).toContain('The trigger price couldn');
});

/** Each function reads the amounts that a sheet displays, and returns a function that sends the change with them. */
const confirmedAmounts = {
  'a leverage change with another returned amount': async (bot) => {
    const returned = returnedAmountOf(await firstValueFrom(leverageCheckAPI(bot.id, '4')));
    return () => changeLeverage(bot, { leverage: '4', returned }, () => {});
  },
  'a reduction that returns less money': async (bot) => {
    const amount = String(Math.abs(bot.exchangeGridV4FuturesOrder?.position ?? 0) / 2);
    const query = { amount, orderId: bot.id };
    const { estimate_investment: displayedInvestment } = await firstValueFrom(
      reducePositionCheckAPI(query, bot.orderType),
    );
    return () =>
      reducePosition(
        bot,
        { amount },
        () => of(true),
        () => {},
        { displayedInvestment },
      );
  },
} satisfies Record<string, (bot: ExchangeOrder) => Promise<() => Promise<ChangeOutcome>>>;

test.each(Object.entries(confirmedAmounts))(
  '%s: sends nothing after another device has changed the bot',
  async (_, read) => {
    const bot = await start('futuresGrid');
    const confirm = await read(bot);
    const changed = { leverage: '5', returned: new SafeDecimal(0) };
    expect(await changeLeverage(bot, changed, () => {})).toMatchObject({ status: 'accepted' });
    const sent = recordChanges();
    const message = expect.stringContaining('Leverage 5x');
    expect(await confirm()).toMatchObject({ status: 'rejected', error: { message } });
    expect(sent()).toBe('');
  },
);

const noRequest = /^$/;
/** Creates a question that moves the price before it emits this answer. */
type AnswerWith = <Answer>(answer: Answer) => () => Observable<Answer>;
const rule = { rebalance_enabled: false };
const portfolio = ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' }));
/** Changes with a separate confirmation. */
const confirmedChanges = {
  'new shares of a basket': async (answerWith) =>
    changeBasket(await start('basket'), { portfolio, rule }, answerWith(true)),
  'closing a bot': async (answerWith) =>
    cancelSingleOrder(await start('spotGrid'), { choose: answerWith(BotOrderCloseModel.NOT_SELL) }),
  'a leverage change': async (answerWith) => {
    // With the new leverage, the bot would be liquidated before this stop-loss: the app asks for confirmation.
    const stop = { loss_stop: priceAt(0.65), loss_stop_type: 'price' };
    return changeLeverage(
      await start('futuresGrid', stop),
      { leverage: '40', returned: new SafeDecimal(0) },
      undefined,
      answerWith(true),
    );
  },
} satisfies Record<string, (answerWith: AnswerWith) => Promise<ChangeOutcome>>;

test.each<[name: keyof typeof confirmedChanges, factor: number, sent: RegExp]>([
  ['new shares of a basket', 1.05, /"percent":"0\.5"/],
  ['new shares of a basket', 0.95, /"percent":"0\.5"/],
  ['closing a bot', 1.05, /"NOT_SELL"/],
  ['closing a bot', 0.95, /"NOT_SELL"/],
  ['a leverage change', 1.05, /"leverage":"40"/],
  // The loss leaves too little margin for this leverage, so the server's repeated check fails.
  ['a leverage change', 0.95, noRequest],
])('%s: when the price moves by %d before the confirmation, sends %s', async (name, factor, expected) => {
  let sent = () => '';
  const outcome = await confirmedChanges[name](
    (answer) => () =>
      defer(async () => {
        sent = recordChanges();
        await movePrice(factor);
        return answer;
      }),
  );
  // `done` is the number of requests that were accepted.
  expect(outcome).toMatchObject(
    expected === noRequest ? { error: new OutdatedError(), done: 0 } : { status: 'accepted' },
  );
  expect(sent()).toMatch(expected);
});

test('does not close the next position if the displayed one was closed in the meantime', async () => {
  const bot = await firstOf('smart_copy');
  const currentPosition = async () => {
    const { records } = await firstValueFrom(rounds(bot));
    const latest = await readLatest(bot);
    return latest.exchangeSCOrder && copiedPosition(latest, records[0]);
  };
  // The bot's signal buys after a rise, and sells after a fall.
  const moveUntil = async (factor: number, isOpen: boolean) => {
    for (let i = 0; i < 8 && Boolean(await currentPosition()) !== isOpen; i += 1) await movePrice(factor);
    return currentPosition();
  };
  const displayed = await moveUntil(1.1, true);
  expect(await moveUntil(0.9, false)).toBeUndefined();
  const next = await moveUntil(1.1, true);
  if (!displayed || !next) throw new Error('The signal has bought nothing');
  expect(await closePosition(bot, displayed)).toMatchObject({ status: 'rejected' });
  expect(await currentPosition()).toMatchObject({ round: next.round });
  expect(await closePosition(bot, next)).toMatchObject({ status: 'accepted' });
});

// The price may move by up to 1% while the user confirms.
test.each([
  [1.001, true],
  [1.05, false],
  [0.95, false],
])('adds the second grid of a hedge after a price change of %d: %s', async (factor, isSent) => {
  const bot = await start('halfHedge');
  vi.mocked(confirmBot).mockReturnValue(defer(() => movePrice(factor).then(() => true)));
  await appendLeg(bot, 'short');
  const { short } = (await readLatest(bot)).exchangeGridV4FuturesHedgeGridOrder ?? {};
  expect(short?.isRunning ?? false).toBe(isSent);
});
