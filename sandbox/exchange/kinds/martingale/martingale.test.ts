/*
 * Checks two limits on martingale bots against a simulated exchange at a generated BTC price. Spot
 * and futures bots that still wait for their start price must let the user withdraw only what
 * exceeds the minimum investment. Futures previews must leave out safety orders beyond the bot's
 * price limit.
 */
import { expect, test } from 'vitest';
import { createMarket } from '../../../market/market';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import type { Holding } from '../../bots/bot';
import { checkBooks, openExchange, start, user } from '../forTests';

const market = createMarket(1);
const price = market.price(market.find('BTC/USDT')!, start);
/**
 * A volume scale of 1 makes all five orders of a round equal in size.
 */
const steps = {
  price_scale_type: 'percentage',
  price_scale_param: '0.02',
  safety_orders: 4,
  volume_scale: '1',
};
/**
 * At half the current price, the condition isn't met on creation, so no round starts and the whole
 * investment is still cash.
 */
const rules = { ...steps, take_profit_ratio: '0.02', condition: (price * 0.5).toFixed(1) };

/**
 * If there is no such response, this gives undefined, which becomes NaN in the test and fails its
 * first check.
 */
const idleFundsOf = ({ bot }: Holding) => {
  const response = bot.lists?.idle_funds?.({});
  return isJsonObject(response) ? jsonObjectsIn(response.idle_funds)[0]?.transferable : undefined;
};
const freeMarginOf = ({ bot }: Holding) => {
  const response = bot.checks?.margin_transfer?.({ type: 'out' });
  return isJsonObject(response) ? response.max_amount : undefined;
};

test.each<[string, JsonObject, (bot: Holding) => unknown]>([
  ['martingale', { base: 'BTC', quote: 'USDT', coins: [{ ...rules, base: 'BTC' }] }, idleFundsOf],
  [
    'futures_martingale',
    {
      base: 'BTC.PERP',
      quote: 'USDT',
      portfolio: [{ ...rules, base: 'BTC.PERP', trend: 'long', leverage: '2' }],
    },
    freeMarginOf,
  ],
])('a %s that waits for its start price keeps its minimum investment', (type, request, maxWithdrawalOf) => {
  const { exchange } = openExchange();
  const bot = exchange.holdings.create(user, type, {
    ...request,
    total_invest: '3000',
    quote_total_investment: '3000',
  });
  const maxAmount = Number(maxWithdrawalOf(bot));
  expect(maxAmount).toBeGreaterThan(0);
  const withdraw = (amount: number) =>
    exchange.holdings.act(user, bot.id, 'transfer', {
      direction: 'out',
      type: type === 'martingale' ? 'investment' : 'margin',
      amount: String(amount),
    });
  // Has to be refused without moving funds, as the next withdrawal still needs the full maximum.
  expect(() => withdraw(3000)).toThrow('at most');
  withdraw(maxAmount);
  expect(Number(maxWithdrawalOf(bot))).toBeCloseTo(0);
  // The rest is enough for a new bot with the same settings.
  const rest = String(3000 - maxAmount);
  exchange.holdings.create(user, type, { ...request, total_invest: rest, quote_total_investment: rest });
  checkBooks(exchange);
});

// Long orders would follow at 0.98 and 0.9604 of the price, and 0.9604 is below the limit of 0.97.
// Short ones mirror this: 1.02 fits, 1.0404 exceeds 1.03.
test.each([
  ['long', { stop_scaling_price_bottom: (price * 0.97).toFixed(1) }],
  ['short', { stop_scaling_price: (price * 1.03).toFixed(1) }],
])('a %s futures martingale places safety orders only within its price range', (trend, range) => {
  const { exchange } = openExchange();
  const portfolio = [{ ...rules, ...range, condition: '', base: 'BTC.PERP', trend, leverage: '2' }];
  const request = { base: 'BTC.PERP', quote: 'USDT', portfolio, total_invest: '3000' };
  const { preview } = exchange.holdings.terms('futures_martingale', request);
  // The first order and one of four safety orders: the others are at least 4% away.
  expect(isJsonObject(preview) && jsonObjectsIn(preview.preview_orders)).toHaveLength(2);
});
