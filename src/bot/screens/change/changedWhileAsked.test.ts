import { defer, type Observable } from 'rxjs';
import { expect, test } from 'vitest';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { changeBasket } from '@/bot/change/basket/changeBasket';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { changeLeverage } from '@/bot/change/leverage/changeLeverage';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { movePrice, priceAt, recordChanges, start } from './movingPricesForTests';

// Before some changes, the app asks a question. The price moves before the user answers it.

/** Creates a question that moves the price before it emits this answer. */
type AnswerWith = <Answer>(answer: Answer) => () => Observable<Answer>;
const changes = {
  'new shares of a basket': async (answerWith) => {
    const portfolio = ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' }));
    const rule = { rebalance_enabled: false };
    return changeBasket(await start('basket'), { portfolio, rule }, answerWith(true));
  },
  'closing a bot': async (answerWith) =>
    cancelSingleOrder(await start('spotGrid'), { choose: answerWith(BotOrderCloseModel.NOT_SELL) }),
  'a leverage change': async (answerWith) => {
    // With the new leverage, the bot would be liquidated before this stop-loss: the app asks for confirmation.
    const stop = { loss_stop: priceAt(0.65), loss_stop_type: 'price' };
    const newLeverage = { leverage: '40', returned: new SafeDecimal(0) };
    return changeLeverage(await start('futuresGrid', stop), newLeverage, undefined, answerWith(true));
  },
} satisfies Record<string, (answerWith: AnswerWith) => Promise<ChangeOutcome>>;

/** Makes a change while the price moves by a factor. Returns its outcome, and what was sent after the answer. */
const changeAtNewPrice = async (name: keyof typeof changes, factor: number) => {
  let sent = () => '';
  const outcome = await changes[name](
    (answer) => () =>
      defer(async () => {
        sent = recordChanges();
        await movePrice(factor);
        return answer;
      }),
  );
  return { outcome, sent: sent() };
};

test.each([
  ['new shares of a basket', 1.05, '"percent":"0.5"'],
  ['new shares of a basket', 0.95, '"percent":"0.5"'],
  ['closing a bot', 1.05, '"NOT_SELL"'],
  ['closing a bot', 0.95, '"NOT_SELL"'],
  ['a leverage change', 1.05, '"leverage":"40"'],
] as const)('%s: when the price moves by %d before the answer, sends %s', async (name, factor, expected) => {
  const { outcome, sent } = await changeAtNewPrice(name, factor);
  expect(outcome).toMatchObject({ status: 'accepted' });
  expect(sent).toContain(expected);
});

test('does not change the leverage if a loss leaves too little margin for it before the answer', async () => {
  const { outcome, sent } = await changeAtNewPrice('a leverage change', 0.95);
  // `done` is the number of requests that were accepted.
  expect(outcome).toMatchObject({ error: new OutdatedError(), done: 0 });
  expect(sent).toBe('');
});
