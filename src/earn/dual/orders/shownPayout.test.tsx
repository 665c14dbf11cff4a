/*
 * Runs early redemptions of a bot's current round and of single orders, and checks how they end
 * when the payout changes or the answer is lost. The first test shifts the sandbox's price and
 * compares payouts calculated before and after. The second scripts the declines of the redeem
 * request, and the last reports a timeout whether or not the request got through.
 */
import { defer, firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as asking from '@/component/alert/showQuestion';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { redeemDualBot } from '@/earn/dual/bot/changeDualBot';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { dualBots } from '@/earn/dual/dualForTests';
import { sandboxAtNoonForTests } from '@/earn/sandboxAtNoonForTests';
import { queries } from '@/network/query/queries';
import { isOrderEarlyRedeemable } from './earlyRedemption';
import { readRedeemed } from './investmentRequests';
import { redeemEarly } from './redeemEarly';
import { getRedeemInfo } from './redeemInfo';

// Early redemptions pay what the user has confirmed, or ask again.

const sandbox = sandboxAtNoonForTests();

const firstOf = <Row,>([first]: readonly Row[]): Row => {
  if (first === undefined) throw new Error('There is none');
  return first;
};

test.each([0.95, 1.05])(
  'early redemption of a dual bot with the price at %d of the shown one pays as shown, or asks',
  async (factor) => {
    const bot = firstOf((await queries.fetch(dualBots)).filter(({ current_invest }) => current_invest));
    const round = bot.current_invest;
    if (!round) throw new Error('It has invested nothing');
    // Requests the redemption terms anew on each call, so calls before and after the price change
    // can differ.
    const paysNow = async () =>
      Number(
        getRedeemInfo(round, await firstValueFrom(DCMV2.redemption(round.client_dual_id))).finalSettlement,
      );
    const shown = await paysNow();
    await sandbox.simulate('price', { coin: bot.base, factor });
    const currentPayout = await paysNow();
    // The mocked user declines, so a redemption that has to ask ends as stopped.
    const showQuestion = vi.spyOn(asking, 'showQuestion').mockReturnValue(of(false));
    const { status } = await redeemDualBot(bot, String(shown));
    // The expected result follows from the two payouts, not from the factor: an equal or higher
    // payout must go through without a question.
    const isLess = currentPayout < shown;
    expect([status, showQuestion.mock.calls.length]).toEqual(isLess ? ['stopped', 1] : ['accepted', 0]);
    const { sub_state } = await firstValueFrom(DCAutoApi.order(bot.hm_order_id));
    expect(sub_state === 'redeem_closed').toBe(!isLess);
  },
);

const redeemShown = async (shown: string) => {
  const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 50 }));
  return redeemEarly(firstOf(records.filter(isOrderEarlyRedeemable)), shown);
};

/** The displayed payout, and then those that the service reports. Asks again if one is 0.5% below the last confirmed one. */
const payouts = {
  'a payout that drops clearly twice is confirmed twice': { paid: ['100.5', '99.8', '98.1'], questions: 2 },
  'a payout that drops slightly twice is confirmed once': {
    paid: ['100.5', '100.1', '99.9'],
    questions: 1,
  },
};

test.each(Object.entries(payouts))('%s, and sends the latest amount', async (_, { paid, questions }) => {
  const [shown = '', ...lower] = paid;
  const showQuestion = vi.spyOn(asking, 'showQuestion').mockReturnValue(of(true));
  const send = vi.spyOn(DCMV2, 'redeem').mockReturnValue(of({ status: 'SUCCESS' }));
  for (const sum of lower) {
    // Both coins get the same sum, so it doesn't matter which of them the order pays back.
    const currentRefundInfo = {
      dual_type: 'DUAL_CURRENCY',
      redeem_currency_amount: sum,
      redeem_base_amount: sum,
    } as const;
    // These declines are used up in order before the default success answers, so two declines make
    // three requests.
    send.mockReturnValueOnce(of({ status: 'PROFIT_DECLINE', currentRefundInfo }));
  }
  expect(await redeemShown(shown)).toMatchObject({ status: 'accepted' });
  // From 100.5 the limit is 99.9975: 99.8 asks, and 98.1 asks again, being below 99.301. In the
  // other case 100.1 passes silently, so 99.9 is still measured against 100.5 and asks once.
  expect(showQuestion).toHaveBeenCalledTimes(questions);
  expect(send.mock.calls.map(([{ redeem_amount }]) => redeem_amount)).toEqual(paid);
});

test('after a timeout reported by the server, the record decides whether an order was redeemed', async () => {
  const timeOut = () => of(readRedeemed({ status: 'UPDATE_TIMEOUT' }));
  // Keeps the real request, since the spy below replaces the method on the object.
  const { redeem: send } = DCMV2;
  // This request reaches the server, the next one doesn't.
  vi.spyOn(DCMV2, 'redeem').mockImplementationOnce((...request) =>
    defer(async () => {
      await firstValueFrom(send(...request));
      return firstValueFrom(timeOut());
    }),
  );
  // A confirmed payout of 0 accepts any current payout.
  expect(await redeemShown('0')).toMatchObject({ status: 'accepted' });
  // Now nothing is sent, so the record can't confirm a redemption and the outcome stays unknown.
  vi.spyOn(DCMV2, 'redeem').mockImplementation(() => defer(timeOut));
  expect(await redeemShown('0')).toMatchObject({ status: 'unknown' });
}, 40_000);
