/*
 * Checks that money isn't added to a bot twice when the response to the first request gets lost.
 * Each case creates a bot, adds the whole balance in its sheet while the responses are replaced by
 * errors, clears the data in memory and adds the same amount again. The second attempt has to end
 * with a toast about the earlier request. The cases share one exchange and its balance, so each
 * closes its bot at the end and waits for the money.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, of, switchMap, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { readBot } from '@/bot/change/readBot';
import { createOrder, type OrderRequest } from '@/bot/create/createOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import * as open from '@/bot/screens/change/openers';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { useToasts } from '@/component/toast/toasts';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { Network } from '@/network/request/Network';
import { notifyUserChange } from '@/network/user/userChange';
import { availableUsdt } from '@/wallet/balances/balancesForTests';

// A fixed start time gives the same prices in each run.
exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
beforeEach(async () => {
  // `amount`: decimals of amounts.
  const symbols = ['BTC.PERP/USDT', 'BTC/USDT', 'ETH/USDT'].map((name) => pairForTests(name, { amount: 6 }));
  // The list and the map hold the same pair objects, and the other fields of the current value are
  // kept.
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: symbols,
    symbolMap: new Map(symbols.map((pair) => [pair.symbol, pair])),
  });
  // Tickers in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change.
  for (const { base: b, quote: q } of symbols) {
    // Feeds the queried price to the socket's handler too, so that live tickers agree with
    // queries. It also serves as the price in dollars, as each pair is quoted in USDT.
    const price = await firstValueFrom(querySymbolTicker(b, q));
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b, q, p: price, u: price, c: 0 }]);
  }
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
});

/**
 * Creates a bot and reads it back, because the sheets need the whole bot and not just its id and
 * type. Throwing here keeps a failed setup from looking like a failure of the sheet.
 */
const start = async (request: OrderRequest) => {
  const { orderId: id = '', orderType = '' } = await firstValueFrom(createOrder(request));
  const bot = await firstValueFrom(readBot({ id, orderType }));
  if (!bot) throw new Error('The bot is gone');
  return bot;
};
/**
 * Settings that the grids share. Cases spread them first and override them afterwards, as the
 * later key wins: the spot grid sets the leverage to 1, and one side of the hedge sets the trend
 * to short.
 */
const range = {
  top: '150000',
  bottom: '30000',
  row: 20,
  grid_type: 'geometric',
  trend: 'long',
  leverage: '2',
};
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
const grid = { type: 'future_grid_v4', ...perpetual, ...range, quote_investment: '500' };
/**
 * Used for both sides of the hedge, which together invest 600 USDT.
 */
const side = { ...perpetual, ...range, quote_investment: '300' };

// Name, bot, function that opens its sheet, and the last part of the request's address: "transfer" by default.
test.each<[string, OrderRequest, (bot: ExchangeOrder) => void, action?: string]>([
  [
    'a spot grid',
    {
      gridProParam: {
        type: 'grid_v5',
        base: 'BTC',
        quote: 'USDT',
        ...range,
        leverage: '1',
        earn_coin: 'USDT',
        base_total_investment: '0',
        quote_total_investment: '500',
      },
    },
    (bot) => open.showMoney(bot, { direction: 'in' }),
    'adjust_params',
  ],
  ['a futures grid', { gridProParam: grid }, open.showFuturesAdd, 'adjust_params'],
  ['the margin of a futures grid', { gridProParam: grid }, open.showMarginSettingSheet],
  [
    'the margin of a hedge',
    {
      gridProParam: {
        type: 'future_hedge_grid',
        ...perpetual,
        long: side,
        short: { ...side, trend: 'short' },
      },
    },
    (bot) => open.showHedgeMoney(bot, { of: 'margin' }),
  ],
  [
    'a basket',
    {
      smartRebalance: {
        quote: 'USDT',
        investment: '500',
        portfolio: [
          { base: 'BTC', percent: '0.5' },
          { base: 'ETH', percent: '0.5' },
        ],
        rebalance_enabled: false,
      },
    },
    (bot) => open.showMoney(bot, { direction: 'in' }),
  ],
])(
  'adding the whole balance to %s again after a lost response does not repeat the transfer',
  async (_, request, openSheet, action = 'transfer') => {
    const bot = await start(request);
    // Rounded down to whole USDT: 9499.73 would become 9499. What remains is less than 1, which
    // the check after the first attempt relies on.
    const wholeBalance = String(Math.floor(await availableUsdt()));
    const user = userEvent.setup();
    render(<SheetsForTests />);
    // Runs twice with the same bot and amount, so that the second request repeats the first.
    const add = async () => {
      act(() => openSheet(bot));
      await user.type(await screen.findByRole('textbox'), wholeBalance);
      // The amount in the button's name can have separators, as in "Add 9,499 USDT". A click on
      // the disabled button would do nothing, so the test waits until it is enabled.
      const button = await screen.findByRole('button', { name: /^Add [\d,]+ USDT/ });
      await waitFor(() => expect(button).toHaveProperty('disabled', false), { timeout: 5000 });
      await user.click(button);
    };
    const loseResponse = () => throwError(() => ({ code: -1, isUnknown: true }));
    // Kept from before the spies are set, as the mocks would otherwise call themselves endlessly.
    const { get, post } = Network;
    // The slashes keep an id from matching as a part of a longer one.
    const isOfBot = ({ url }: { url: string }) => url.includes(`/${bot.id}/`);
    // The request is really posted, and only its response is swapped for an error. So the money
    // moves, but the app doesn't learn of it. An error without the post would leave nothing to
    // repeat.
    const failingRequests = [
      vi
        .spyOn(Network, 'post')
        .mockImplementation((options) =>
          isOfBot(options) && options.url.endsWith(`/${action}/`)
            ? post(options).pipe(switchMap(loseResponse))
            : post(options),
        ),
      // The history is unavailable, too, so that the app can't find out yet whether the transfer succeeded.
      vi
        .spyOn(Network, 'get')
        .mockImplementation((query) =>
          isOfBot(query) && /transfer|operation/.test(query.url) ? loseResponse() : get(query),
        ),
    ];
    await add();
    // Proves that the first transfer took place although the app saw an error.
    await vi.waitFor(async () => expect(await availableUsdt()).toBeLessThan(1));
    // From here on responses arrive again, so the second attempt can learn of the earlier request.
    for (const spy of failingRequests) spy.mockRestore();
    // Clears the data in memory, like a restart of the app.
    act(notifyUserChange);
    // Removes the first sheet, as `findByRole` fails if it finds two text fields.
    act(discardSheets);
    const toasts = renderHook(useToasts).result;
    // A toast of the first attempt may still be listed. Its id tells it apart from the one awaited
    // below.
    const lastToastId = toasts.current.at(-1)?.id;
    // The balance is empty by now. The form still accepts this amount, as its transfer may have succeeded.
    await add();
    const newToast = () => toasts.current.find(({ id }) => id !== lastToastId)?.text;
    await waitFor(() => expect(newToast()).toContain('earlier request was received'), { timeout: 5000 });
    act(discardSheets);
    // Frees the money for the next test.
    const choose = () => of(BotOrderCloseModel.TO_USDT);
    // The callbacks answer what the user would be asked. Closing to USDT returns the investment in
    // the coin that the next case needs.
    await cancelSingleOrder(bot, { choose, askCloseNote: () => of(''), onOutcome: () => {} });
    // The money comes back with a delay. The next case invests up to 600 USDT and still needs a
    // balance to add.
    await vi.waitFor(async () => expect(await availableUsdt()).toBeGreaterThan(1000));
  },
);
