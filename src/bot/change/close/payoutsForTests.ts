import type { BotType } from '@/bot/kinds/kinds';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { OrderUtils } from '@/bot/read/botSymbols';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { day } from '@/network/clock/spans';
import { createClock } from '../../../../sandbox/core/clock';
import { createExchange } from '../../../../sandbox/exchange/exchange';
import { houseAccount } from '../../../../sandbox/exchange/ledger';
import { formatMoney, money } from '../../../../sandbox/exchange/money';
import { feesOf } from '../../../../sandbox/exchange/services/fees';
import { createMarket } from '../../../../sandbox/market/market';
import type { JsonObject } from '../../../../sandbox/market/wire';

// Bots of a sandbox exchange, for comparing the promised payout with the real one.

export const btc = { base: 'BTC', quote: 'USDT' };
export const perpetual = { base: 'BTC.PERP', quote: 'USDT' };

export const gridRequest = (sum: string): JsonObject => ({
  ...btc,
  top: '90000',
  bottom: '50000',
  row: 20,
  grid_type: 'geometric',
  earn_coin: 'USDT',
  quote_total_investment: sum,
});
/** A futures grid, also used as one side of a hedge. Its investment is in `quote_investment`. */
export const futuresGridRequest: JsonObject = {
  ...gridRequest('0'),
  ...perpetual,
  leverage: '2',
  quote_investment: '1000',
};
const steps = {
  price_scale_type: 'percentage',
  price_scale_param: '0.015',
  take_profit_ratio: '0.015',
};
const martingaleCoin = { ...steps, safety_orders: 4, volume_scale: '1.5' };
const plan = { quote: 'USDT', coins: [{ base: 'ETH', interval: 86_400, per_volume: '20' }] };

/** Creation request by type. Undefined if the sandbox doesn't support it, or if the type has its own tests. */
export const creationRequests: Record<BotType, JsonObject | undefined> = {
  grid: gridRequest('1000'),
  gridClassic: gridRequest('1000'),
  gridPro: gridRequest('1000'),
  gridV3: gridRequest('1000'),
  gridV4: gridRequest('1000'),
  grid_v5: gridRequest('1000'),
  ig: { ...btc, bottom: '50000', profit_per_grid: '0.006', quote_total_investment: '2000' },
  gridShort: { ...gridRequest('1000'), earn_coin: 'BTC' },
  gridFuture: undefined,
  gridLoan: {
    ...gridRequest(''),
    earn_coin: 'BTC',
    trend: 'long',
    leverage: '1',
    base_total_investment: '0.02',
  },
  gridLeverage: { ...gridRequest('1000'), trend: 'long', leverage: '2' },
  gridLeverageShort: { ...gridRequest('1000'), trend: 'short', leverage: '2' },
  future_grid_v4: { ...futuresGridRequest, trend: 'long' },
  future_hedge_grid: {
    ...perpetual,
    extra_margin: '100',
    long: futuresGridRequest,
    short: futuresGridRequest,
  },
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
    strategies: ['1500', '2000'].map((sum) => ({ hm_order_type: 'grid_v5', ...gridRequest(sum) })),
  },
  dual_auto: undefined,
  bitfinex_certificate: undefined,
};

/**
 * Coin-margined grid whose funds are locked for a time. A charity and the platform get parts of its profit. Its traded prices are
 * inverted: 0.00002 BTC stands for 50,000 USDT, and "short" for a grid that gains when BTC rises.
 */
export const lockedGrid: JsonObject = {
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

export const openExchange = () => {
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
    advanceMarket: (factor: number, duration = 15 * day) => {
      for (const coin of ['BTC', 'ETH', 'SOL']) market.stepCoin(coin, factor, clock.now());
      clock.shift(duration);
      exchange.catchUp();
    },
    /** The bot as the app displays it now. */
    toDisplayedBot: (wire: object) => {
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

export const ratesFor = (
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
export const amountsIn = (text: string) =>
  text.split(' + ').map((sum) => {
    const [amount = '', coin = ''] = sum.split(' ');
    return { amount: Number(amount.replaceAll(',', '')), coin };
  });
