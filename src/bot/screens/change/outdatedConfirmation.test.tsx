/*
 * Checks that a confirmation based on outdated data is rejected. In the first tests, a sheet's
 * preview is read, the leverage is changed to 5x, and the old preview is then confirmed with the
 * old bot record. In the last one, price moves make a bot close its displayed position and open
 * another before the user confirms.
 */
import { firstValueFrom, of } from 'rxjs';
import { expect, test } from 'vitest';
import { firstOf, latestOf } from '@/bot/change/changesForTests';
import { changeLeverage, leverageCheckAPI, returnedAmountOf } from '@/bot/change/leverage/changeLeverage';
import { closePosition } from '@/bot/change/position/closePosition';
import { reducePosition } from '@/bot/change/position/reduce';
import { reducePositionCheckAPI } from '@/bot/change/position/reduceRequests';
import { copiedPosition } from '@/bot/detail/openPosition';
import { rounds } from '@/bot/detail/records/rounds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { movePrice, recordChanges, start } from './movingPricesForTests';

// The user confirms what a sheet has displayed, but the bot has changed since.

test.each<
  [name: string, openSheet: (bot: ExchangeOrder) => Promise<{ confirm: () => Promise<ChangeOutcome> }>]
>([
  [
    'a leverage change with another returned amount',
    async (bot) => {
      const returned = returnedAmountOf(await firstValueFrom(leverageCheckAPI(bot.id, '4')));
      return { confirm: () => changeLeverage(bot, { leverage: '4', returned }, () => {}) };
    },
  ],
  [
    'a reduction that returns less money',
    async (bot) => {
      // The position can be negative, so half of its absolute value is used: -0.03 would give
      // "0.015".
      const amount = String(Math.abs(bot.exchangeGridV4FuturesOrder?.position ?? 0) / 2);
      const preview = await firstValueFrom(
        reducePositionCheckAPI({ amount, orderId: bot.id }, bot.orderType),
      );
      const acceptLoss = () => of(true);
      const displayed = { displayedInvestment: preview.estimate_investment };
      return { confirm: () => reducePosition(bot, { amount }, acceptLoss, () => {}, displayed) };
    },
  ],
])('%s: sends nothing after another device has changed the bot', async (_, openSheet) => {
  const bot = await start('futuresGrid');
  const { confirm } = await openSheet(bot);
  const otherChange = { leverage: '5', returned: new SafeDecimal(0) };
  // This change has to be accepted, or the rejection below would not show that the bot's change
  // caused it.
  expect(await changeLeverage(bot, otherChange, () => {})).toMatchObject({ status: 'accepted' });
  // Recording starts after the other change, whose own request would otherwise be among those
  // sent.
  const sent = recordChanges();
  const message = expect.stringContaining('Leverage 5x');
  expect(await confirm()).toMatchObject({ status: 'rejected', error: { message } });
  expect(sent()).toBe('');
});

test('does not close the next position if the displayed one was closed in the meantime', async () => {
  const bot = await latestOf(await firstOf('smart_copy'));
  // Reads the rounds and the bot again at each call, so the result follows the price moves.
  const currentPosition = async () => {
    const { records } = await firstValueFrom(rounds(bot));
    const latest = await latestOf(bot);
    return latest.exchangeSCOrder && copiedPosition(latest, records[0]);
  };
  // The bot's signal buys after a rise, and sells after a fall.
  const moveUntil = async (factor: number, isOpen: boolean) => {
    // Checks the position before each move, so nothing moves if the state is already right. Stops
    // after 8 moves, at about 2.14 times the price for a factor of 1.1, even if the state was not
    // reached, so callers check the result.
    for (let i = 0; i < 8 && Boolean(await currentPosition()) !== isOpen; i += 1) await movePrice(factor);
    return currentPosition();
  };
  const displayed = await moveUntil(1.1, true);
  // Without this closing, the next call would return at once with the position already displayed.
  expect(await moveUntil(0.9, false)).toBeUndefined();
  const next = await moveUntil(1.1, true);
  if (!displayed || !next) throw new Error('The signal has bought nothing');
  expect(await closePosition(bot, displayed)).toMatchObject({ status: 'rejected' });
  expect(await currentPosition()).toMatchObject({ round: next.round });
  // The same bot accepts the current position, so the rejection above was due to the outdated one.
  expect(await closePosition(bot, next)).toMatchObject({ status: 'accepted' });
});
