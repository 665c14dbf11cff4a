import { defer, firstValueFrom, switchMap } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { firstOf, latestOf, withoutWaiting } from '@/bot/change/changesForTests';
import { smartRebalanceUpdatePortfolio } from '@/bot/change/portfolioSettings';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/bot/create/createOrder';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { compareEditInfo } from '@/bot/rebalance/compareEditInfo';
import { OutdatedError } from '@/change/checks';
import { Network } from '@/network/request/Network';
import { changeBasket } from './changeBasket';
import { hasLeftovers, payOutLeftovers } from './payOutLeftovers';

/** The tests of this file share a server: a bot that one test changes or closes stays so for the next ones. */
const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

test('changes the coins and rule of a portfolio, each with one request', async () => {
  const bot = await firstOf('smart_rebalance');
  const portfolio = [
    { base: 'BTC', percent: '0.6' },
    { base: 'BNB', percent: '0.3' },
    // A part stays in the quote coin.
    { base: 'USDT', percent: '0.1' },
  ];
  const rule = { rebalance_enabled: true, rebalance_trigger_type: 'threshold', rebalance_param: '0.03' };
  const path = `/TRADE_HOST/orders/smart_rebalance/${bot.id}/update_`;
  // Loses two responses: that for the rule, and that for the coins.
  await simulate('faults', { path, kind: 'lostResponse', times: 2 });
  expect(await withoutWaiting(() => changeBasket(bot, { portfolio, rule }))).toMatchObject({
    status: 'accepted',
  });
  const latest = await firstValueFrom(readBot(bot));
  expect(latest && compareEditInfo(latest, portfolio, rule)).toEqual({ editCoin: false, editParam: false });
  // Rebalanced once, not twice.
  const count = (basket?: ExchangeOrder) => basket?.exchangeSROrder?.rebalanceRecordCount ?? 0;
  expect(count(latest)).toBe(count(bot) + 1);
});

test('changes the coins of a portfolio after the result of its new rule was found late', async () => {
  const bot = await firstOf('smart_rebalance');
  const portfolio = [
    { base: 'BTC', percent: '0.5' },
    { base: 'BNB', percent: '0.5' },
  ];
  const rule = { rebalance_enabled: true, rebalance_trigger_type: 'threshold', rebalance_param: '0.05' };
  const path = `/TRADE_HOST/orders/smart_rebalance/${bot.id}/`;
  // The response to the new rule is lost.
  await simulate('faults', { path: `${path}update_`, kind: 'lostResponse', times: 1 });
  // The app then reads the bot three times, to search for the result. All of these requests fail.
  const failSearches = () => simulate('faults', { path, kind: 'errorCode', times: 3 });
  // This starts when the rule is sent, as the app also reads the bot before that.
  const { post } = Network;
  onTestFinished(() => void Object.assign(Network, { post }));
  Network.post = (options) => {
    Network.post = post;
    return defer(failSearches).pipe(switchMap(() => post(options)));
  };
  const tap = () => withoutWaiting(() => changeBasket(botOrders.get(bot.id) ?? bot, { portfolio, rule }));
  // The rule is sent first. While its result is unknown, the coins aren't sent; the second tap sends them.
  expect(await tap()).toMatchObject({ status: 'unknown' });
  await firstValueFrom(readBot(bot));
  expect(await tap()).toMatchObject({ status: 'accepted' });
  const latest = await firstValueFrom(readBot(bot));
  expect(latest && compareEditInfo(latest, portfolio, rule)).toEqual({ editCoin: false, editParam: false });
});

test('does not replace shares of a portfolio that another device has changed', async () => {
  const bot = await firstOf('smart_rebalance');
  const sharesOf = (bitcoin: string, bnb: string) => [
    { base: 'BTC', percent: bitcoin },
    { base: 'BNB', percent: bnb },
  ];
  await firstValueFrom(smartRebalanceUpdatePortfolio(bot.id, sharesOf('0.4', '0.6')));
  const choice = { portfolio: sharesOf('0.7', '0.3'), rule: { rebalance_enabled: false } };
  expect(await withoutWaiting(() => changeBasket(bot, choice))).toMatchObject({
    status: 'rejected',
    error: expect.any(OutdatedError),
    done: 0,
  });
});

test('pays out what a basket has left of a removed coin', async () => {
  const { orderId: id = '', orderType } = await firstValueFrom(
    createOrder({
      smartRebalance: {
        quote: 'USDT',
        investment: '200',
        portfolio: [
          { base: 'BTC', percent: '0.9' },
          { base: 'DOGE', percent: '0.1' },
        ],
        rebalance_enabled: false,
      },
    }),
  );
  // Its DOGE are worth too little for an order.
  await simulate('price', { coin: 'DOGE', factor: 0.01 });
  await simulate('clock', { shift: 2000 });
  const portfolio = ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' }));
  await firstValueFrom(smartRebalanceUpdatePortfolio(id, portfolio));
  const bot = await latestOf({ id, orderType });
  expect(hasLeftovers(bot)).toBe(true);
  expect(await payOutLeftovers(bot)).toMatchObject({ status: 'accepted' });
  expect(hasLeftovers(await latestOf(bot))).toBe(false);
});
