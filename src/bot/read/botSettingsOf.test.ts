import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { noteOf, renameBot, writeNote } from '@/bot/change/describe/nameAndNote';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/bot/create/createOrder';
import { queryAllRuningBotOrders } from '@/bot/list/listRequests';
import { changedFields } from '@/change/changedFieldsForTests';
import { hour } from '@/network/clock/spans';
import { botSettingsOf } from './botSettingsOf';

const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

const readSettings = async () => {
  const bots = await firstValueFrom(queryAllRuningBotOrders());
  return new Map(bots.map((bot) => [bot.id, botSettingsOf(bot)]));
};

// Fails for a new field of a record that changes by itself: mark it as `live`. Otherwise, users could never change such a bot.
test('the settings of bots stay the same for days if nobody changes them', async () => {
  // The demo account has no grid whose range follows the price.
  const { orderId: id = '', orderType } = await firstValueFrom(
    createOrder({
      gridProParam: {
        type: 'grid_v5',
        base: 'BTC',
        quote: 'USDT',
        top: '69500',
        bottom: '60000',
        row: 20,
        grid_type: 'geometric',
        trend: 'long',
        leverage: '1',
        earn_coin: 'USDT',
        base_total_investment: '0',
        quote_total_investment: '500',
        moving_indicator_type: 'sma',
        moving_indicator_interval: '1m',
        moving_indicator_param: '60',
        moving_trailing_up_param: '0.001',
      },
    }),
  );
  const readTop = async () =>
    (await firstValueFrom(readBot({ id, orderType })))?.exchangeGridV5Order?.high ?? Number.NaN;
  const top = await readTop();
  const changed = new Set<string>();
  let before = await readSettings();
  const types = new Set([...before.values()].map((settings) => settings.orderType));
  for (let step = 0; step < 8; step++) {
    // Rises by 3% and falls again, in addition to the usual movements.
    await simulate('price', { coin: 'BTC', factor: step % 2 ? 1 / 1.03 : 1.03 });
    await simulate('clock', { shift: 6 * hour });
    const after = await readSettings();
    for (const [botId, settings] of before) {
      const latest = after.get(botId);
      // Stops and rounds can end a bot.
      for (const name of latest ? changedFields(settings, latest) : [])
        changed.add(`${String(settings.orderType)}${name}`);
    }
    before = after;
  }
  expect([...changed]).toEqual([]);
  expect(await readTop()).toBeGreaterThan(top);
  // No other change depends on what the user calls a bot, or writes about it.
  for (const bot of await firstValueFrom(queryAllRuningBotOrders())) {
    await renameBot(bot, 'Calm');
    await writeNote(bot, noteOf(bot), 'Sell in spring');
  }
  const labelled = await firstValueFrom(queryAllRuningBotOrders());
  expect(labelled.filter((bot) => noteOf(bot) === 'Sell in spring').length).toBeGreaterThanOrEqual(20);
  for (const bot of labelled) expect(botSettingsOf(bot)).toEqual(before.get(bot.id));
  expect(types.size).toBeGreaterThanOrEqual(20);
}, 60_000);
