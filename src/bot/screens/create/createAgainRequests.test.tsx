/*
 * Verifies a round trip for each repeatable kind of bot: a server record becomes an order, the
 * order seeds the creation form, and pressing the button must produce a request with the original
 * settings. The page and the building of the request are real, while sending, the confirmation and
 * the identity check are replaced. Before each case, the account, the catalogue of pairs and the
 * prices are set up again. The table `bots` holds the settings, and a single parameterized test
 * runs through it.
 */
import { cleanup, screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { createOrder, newBotRequestOf } from '@/bot/create/createOrder';
import { createFromSeed } from '@/bot/create/seed';
import { newBotLockKey } from '@/bot/create/startBot';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { mockTickerService } from '@/bot/streamedPricesForTests';
import { isBusy } from '@/change/busy';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Data } from '@/network/answer/fields';
import { botKinds, type FormKey } from './botKinds';
import CreateBotDetails from './CreateBotDetails';
import type { presetGrids } from './readyMade/kind';

// Vitest moves `vi.mock` above the imports, so the page gets the replacement as well. The rest of
// the module is kept, because the test needs the real `newBotRequestOf` to build the body.
vi.mock('@/bot/create/createOrder', async (load) => ({
  ...(await load<object>()),
  createOrder: vi.fn(),
}));
// Answers yes at once, so that pressing the button leads to the request without another click. The
// identity check below is answered in the same way.
vi.mock('./confirmBot', () => ({ confirmBot: () => of(true) }));
vi.mock('@/bot/create/checks/identityGate', () => ({ CreateOrderPrepare: () => of(true) }));
exchangeForTests();

/** Decimals of amounts and costs. */
const decimals = { amount: 6, precisionCost: 2 };
/**
 * The form finds its pair in this list, so a pair used in `bots` should be here too. The two pairs
 * quoted in BTC set a `precision` of their own, as their prices are 0.05 and about 0.0000167.
 */
const pairs = [
  ...['BTC/USDT', 'ETH/USDT', 'BTC.PERP/USDT'].map((pair) => pairForTests(pair, decimals)),
  pairForTests('USDT.PERP/BTC', { ...decimals, precision: 8, options: { futuresMode: 'coin_margin' } }),
  pairForTests('ETH.PERP/BTC', { ...decimals, precision: 5 }),
];
/**
 * Pairs without an entry cost 60,000, which fits the two BTC pairs in USDT. The price of
 * `USDT.PERP/BTC` is the inverse of that, so all prices agree on the value of BTC.
 */
const prices: Partial<Record<string, number>> = {
  'ETH/USDT': 3000,
  'USDT.PERP/BTC': 1 / 60_000,
  'ETH.PERP/BTC': 0.05,
};

beforeEach(() => {
  // Unmounts the page of the previous case first, so that it doesn't react to the state replaced
  // below.
  cleanup();
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
  // The reset also clears the recorded calls. Without it, the check for exactly one call would
  // count requests of earlier cases.
  vi.mocked(createOrder)
    .mockReset()
    .mockReturnValue(of({ status: 'open', orderId: '7', orderType: 'grid_v5', orderData: {} }));
  // Other fields of the catalogue keep their values. The list and the map are replaced together,
  // as they have to contain the same pairs.
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: pairs,
    symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])),
  });
  getTickerSocket().handleTickerData(
    pairs.map(({ symbol, base: b, quote: q }) => {
      // `symbol` is the key of `prices`. For example, `BTC.PERP/USDT` has no entry and gets
      // 60,000.
      const p = prices[symbol] ?? 60_000;
      // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change.
      return { e: 'velkor.v2', b, q, p, u: p, c: 0 };
    }),
  );
  mockTickerService();
});

/**
 * Applies to each single wait. A whole case may take 60 seconds, the limit passed to the test at
 * the end.
 */
const waitLimit = { timeout: 15_000 };
/**
 * The name of the field must match as a whole, so that longer labels starting with the same word
 * are ignored. The pattern for the button below is only tied to the beginning, because its text
 * can continue, for example with an amount after `Invest`.
 */
const amountField = /^(Investment|Each purchase|Each part buys for|Amount)$/;
const createButton = /^(Create the bot|Buy|Sell|Invest \d|Copy)/;

const btc = { base: 'BTC', quote: 'USDT' };
const perpetual = { base: 'BTC.PERP', quote: 'USDT' };
/**
 * The price of 60,000 lies inside this range. The stops below lie outside it, at 95,000 above the
 * top of 90,000 and at 35,000 under the bottom of 40,000. A short grid needs them the other way
 * round, so `gridShort` swaps them.
 */
const range = { top: '90000', bottom: '40000', row: 20, grid_type: 'geometric' };
const stops = { profit_stop: '95000', loss_stop: '35000' };
/** Additional purchases of a martingale, and its take-profit. */
const steps = {
  price_scale_type: 'percentage',
  price_scale_param: '0.02',
  safety_orders: 3,
  volume_scale: '1.3',
  take_profit_ratio: '0.02',
};

/**
 * The shares are fractions that add up to 1 (0.6 + 0.4). The stops are fractions as well, and a
 * loss is negative: -0.2 is a loss of 20%.
 */
const basketOf = (subType: string) => ({
  ...btc,
  sub_type: subType,
  portfolio: [
    { base: 'BTC', percent: '0.6', slippage: '0.002' },
    { base: 'ETH', percent: '0.4', slippage: '0.002' },
  ],
  rebalance_enabled: true,
  rebalance_trigger_type: 'threshold',
  rebalance_param: '0.03',
  stop_profit_percent: '0.3',
  stop_loss_percent: '-0.2',
});

/**
 * `requestFields` is used twice, to fill the record and as the expected part of the new request.
 * `recordFields` only goes into the record, so it suits values that the request leaves out or
 * writes differently.
 */
interface RepeatedBot {
  /** Fields of the original request, without the investment. */
  requestFields: Data;
  /** Additional fields of the bot's record. */
  recordFields?: Data;
  /** Investment to type if the form isn't in USDT. Other forms start with the 2,000 USDT of the seed. */
  amount?: string;
}

/** Left out: spot moon grids such as `btcUsdt`, which become regular grids, and presets, which have no settings. */
type RepeatableKind = Exclude<
  FormKey,
  'btcUsdt' | 'ethUsdt' | 'ethBtc' | (typeof presetGrids)[keyof typeof presetGrids]
>;

/**
 * The trigger price of 55,000 is inside the range and below the current 60,000. It has to come
 * back unchanged in the request.
 */
const futuresGrid = {
  ...perpetual,
  ...range,
  ...stops,
  trend: 'long',
  leverage: '3',
  slippage: '0.004',
  condition: '55000',
};
/**
 * Prices are in BTC per USDT, so the range is inverted: 0.00001 is 100,000 USDT per BTC and
 * 0.00002 is 50,000. The current price of 1 / 60,000 lies in between. The kinds that use these
 * settings differ by `cate_type`, or by `ui_extra_data` for the hedging grid, which also overrides
 * direction and leverage.
 */
const coinMarginedGrid = {
  base: 'USDT.PERP',
  quote: 'BTC',
  top: '0.00002',
  bottom: '0.00001',
  row: 20,
  grid_type: 'geometric',
  trend: 'short',
  leverage: '3',
};
/**
 * The direction is a default for both moon grids. The one in USDT replaces it with `long`, so both
 * directions are covered.
 */
const moon = { trend: 'short', leverage: '3', cate_type: 'FUTURES_MOON' };
// Intervals are in seconds: here, a week.
const coinOfPlan = { base: 'BTC', interval: 604_800, price_limit: '70000' };
/**
 * Has no base, since the coins of these bots are in the list `coins`. The record still gets BTC as
 * its base from the defaults in the test.
 */
const martingale = { quote: 'USDT', sub_type: 'normal' };

/** The type requires all kinds. */
const bots: Record<RepeatableKind, RepeatedBot> = {
  grid_v5: {
    requestFields: {
      ...btc,
      ...range,
      ...stops,
      slippage: '0.004',
      profit_stop_delay: '60',
      loss_stop_delay: '30',
      close_sell_model_loss_stop: 'NOT_SELL',
      condition: '55000',
      moving_indicator_type: 'sma',
      moving_indicator_interval: '1m',
      moving_indicator_param: '60',
      moving_trailing_up_param: 0.005,
    },
  },
  ig: {
    requestFields: {
      ...btc,
      ...stops,
      bottom: '40000',
      profit_per_grid: '0.01',
      grid_type: 'arithmetic',
      slippage: '0.004',
      condition: '55000',
    },
  },
  gridShort: { requestFields: { ...btc, ...range, profit_stop: '35000', loss_stop: '95000' }, amount: '0.1' },
  gridLoan: { requestFields: { ...btc, ...range, earn_coin: 'USDT', trend: 'short', leverage: '2' } },
  gridLeverage: { requestFields: { ...btc, ...range, trend: 'long', leverage: '3' } },
  future_grid_v4: { requestFields: futuresGrid },
  LOAN_GRID: { requestFields: { ...coinMarginedGrid, cate_type: 'LOAN_GRID' }, amount: '0.1' },
  LEVERAGE_GRID: { requestFields: { ...coinMarginedGrid, cate_type: 'LEVERAGE_GRID' }, amount: '0.1' },
  HEDGING_GRID: {
    requestFields: { ...coinMarginedGrid, trend: 'long', leverage: '1' },
    recordFields: { ui_extra_data: '{"mode":"coin_margin","custom_type":"hedging"}' },
    amount: '0.1',
  },
  // The server calculates the range of these grids again.
  FuturesMoonGrid: {
    requestFields: {
      ...perpetual,
      ...moon,
      trend: 'long',
      slippage: '0.004',
      profit_stop: '95000',
      loss_stop: '48000',
    },
    recordFields: range,
  },
  FuturesMoonGridForEB: {
    requestFields: { base: 'ETH.PERP', quote: 'BTC', ...moon },
    recordFields: { ...range, top: '0.08', bottom: '0.03' },
    amount: '0.1',
  },
  // A repeated hedge has no stops, as they depend on the price. Each of its grids has its own investment.
  future_hedge_grid: {
    requestFields: {
      ...perpetual,
      long: { ...range, quote_investment: '2000', leverage: '2' },
      short: { ...range, quote_investment: '1000', leverage: '3' },
    },
  },
  martingale_single: {
    requestFields: {
      ...martingale,
      coins: [{ base: 'BTC', ...steps, condition: '55000', stop_scaling_price: '80000' }],
      stop_loss_percentage: '-0.2',
    },
  },
  martingale_multi: {
    requestFields: {
      ...martingale,
      coins: ['BTC', 'ETH'].map((base) => ({ base, ...steps })),
      max_active_coins: 1,
    },
    recordFields: { is_multi: true },
  },
  martingale_smart_trade: {
    requestFields: {
      ...martingale,
      sub_type: 'smart_trade',
      coins: [
        {
          base: 'BTC',
          ...steps,
          price_scale_trailing_percent: '0.003',
          take_profit_trailing_percent: '0.004',
        },
      ],
    },
  },
  futures_martingale: {
    requestFields: {
      ...perpetual,
      trend: 'short',
      leverage: '4',
      portfolio: [{ base: 'BTC.PERP', ...steps, condition: '65000' }],
      loss_stop: '-0.2',
      loss_stop_type: 'profit_ratio',
    },
  },
  smart_rebalance_multi_coins: { requestFields: basketOf('multi_coins') },
  smart_rebalance_double_coins: { requestFields: basketOf('double_coins') },
  fsa: {
    requestFields: {
      ...btc,
      swap_base: 'BTC.PERP',
      swap_quote: 'USDT',
      leverage: 3,
      price_diff_limit: '-0.002',
    },
  },
  cm_fsa: {
    requestFields: { ...btc, swap_base: 'BTC.CMSWAP', swap_quote: 'USD', price_diff_limit: '-0.002' },
  },
  smart_copy: {
    requestFields: {
      ...perpetual,
      trade_type: 'futures',
      leverage: '7',
      // Must not be replaced by the default leverage, which is 3 for signal 5 of the sandbox.
      kol_signal_id: '5',
      compound: true,
      profit_stop_ratio: '0.2',
      loss_stop_ratio: '-0.1',
    },
    // The record contains the coin without its perpetual suffix.
    recordFields: { base: 'BTC', coins: [{ base: 'BTC.PERP', leverage: '7' }] },
  },
  twap: { requestFields: { ...btc, side: 'buy', total_times: 4, interval: 600, total_volume: '4000' } },
  aip: { requestFields: { ...btc, interval: 604_800, price_limit: '70000' } },
  enhanced_aip: {
    requestFields: { coins: [coinOfPlan] },
    recordFields: { coins: [{ ...coinOfPlan, per_volume: '50' }] },
  },
  smartTrade: {
    requestFields: {
      ...btc,
      buy: '50000',
      profit_stop: '95000',
      loss_stop: '35000',
      trailing_percentage: '0.02',
    },
    amount: '0.01',
  },
  trailingBuy: {
    requestFields: {
      ...btc,
      smart_type: 'smart_trade_buy_only',
      trigger: '50000',
      trailing_percentage: '0.02',
    },
    amount: '0.01',
  },
  trailingSell: {
    requestFields: {
      ...btc,
      smart_type: 'smart_trade_sell_only',
      trigger: '70000',
      trailing_percentage: '0.02',
    },
    amount: '0.01',
  },
  stopLimit: { requestFields: { ...btc, side: 'sell', stop: '50000', limit: '49000' }, amount: '0.01' },
  // The server receives the price with the decimals of the pair.
  trailingStop: { requestFields: { ...btc, buy: '50000.00', trailing_percentage: '0.02' }, amount: '0.01' },
};

// `Object.entries` gives pairs of key and bot, and `%s` in the title takes the key, so a failure
// names the kind.
test.each(Object.entries(bots))(
  '%s: creating a bot again sends the settings of the original',
  async (key, { requestFields, recordFields, amount }) => {
    // Later fields win. For `smart_copy`, the record gets the base `BTC` from `recordFields`,
    // while the request is still expected to contain `BTC.PERP`. Bots without a pair of their own
    // fall back to BTC/USDT.
    const data = { ...btc, ...requestFields, ...recordFields };
    // Several kinds share one server type, so the type is looked up by key, and the other fields
    // have to tell the kinds apart.
    const order = convertToExchangeOrder({
      hm_order_id: '1',
      hm_order_type: botKinds.find((candidate) => candidate.key === key)?.type,
      base: data.base,
      quote: data.quote,
      hm_order_data: data,
    });
    // The conversion can return nothing. Stopping here names the kind, instead of failing later on
    // a form without settings.
    if (!order) throw new Error(`${key} can't be read`);
    // The page below the form.
    const Start = () => null;
    // The form is selected by the key of the kind and not by the type of the order. The seed
    // carries the order and an investment of 2,000 USDT.
    const user = await openPageForTests({ Start, CreateBotDetails }, 'CreateBotDetails', {
      botType: key,
      params: createFromSeed({
        order,
        copyType: 'copy_again',
        copyFrom: '1',
        invest: { amount: '2000', coin: 'USDT' },
      }),
    });
    // The last match: rows above the button can start with the same words, such as "Buy every".
    const button = async () =>
      (await screen.findAllByRole('button', { name: createButton }, waitLimit)).at(-1);
    // Waits until the form is shown.
    await button();
    // `getByRole` doesn't wait, so this has to come after the button was found.
    if (amount) await user.type(screen.getByRole('textbox', { name: amountField }), amount);
    // The button does nothing until the form's data is loaded, so it is pressed until a request arrives.
    await waitFor(async () => {
      // Each attempt looks for the button again, as a render may have replaced it. Waiting until
      // the lock is free matters: a check during a running attempt would fail and press again, and
      // after a second request the expectation of exactly one call could no longer be met.
      await user.click((await button()) ?? document.body);
      await waitFor(() => expect(isBusy(newBotLockKey)).toBe(false), waitLimit);
      expect(vi.mocked(createOrder)).toHaveBeenCalledOnce();
    }, waitLimit);
    // The first argument of the only call is the request that the form handed over.
    const [request] = vi.mocked(createOrder).mock.calls[0] ?? [];
    // `toMatchObject` ignores additional fields such as the investment. Arrays must have the same
    // length, however, so a lost or added coin in `coins` fails.
    expect(newBotRequestOf(request ?? {}).body).toMatchObject(requestFields);
  },
  60_000,
);
