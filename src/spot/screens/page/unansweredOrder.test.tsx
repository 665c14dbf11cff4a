import { firstValueFrom, of } from 'rxjs';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { verifyOrder } from '@/account/verification/order/verifyOrder';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { fingerprintOf, pendingRequestsKey, savePendingRequest } from '@/change/recovery/pendingRequests';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { createSpotOrder, spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { dedupeKeyOf, type SpotChoice } from './orderChecks';
import { submitSpotOrder } from './submitSpotOrder';

const { simulate } = shareExchangeForTests();

const options = { askUserToVerify: verifyOrder, mayTrade: () => of(true), clearForm: () => {} };

/** An earlier run of the app stored and sent this order, but was closed before the response arrived. */
const sendUnanswered = async (form: SpotChoice) => {
  const userId = await firstValueFrom(getTradeDependencyInstance().getUserId());
  const sent = createSentRequestNow(`lost/${form.amount}`);
  // The first request of the change, which has no name: see `PlannedRequest`.
  const request = { kind: 'spot.create', fingerprint: fingerprintOf(dedupeKeyOf(form)), step: '0' } as const;
  await savePendingRequest(pendingRequestsKey(spotFormLockKey(symbol.symbol), userId), sent, request);
  await firstValueFrom(createSpotOrder({ ...form, curPrice: '40000' }, sent.id));
};

// The orders have different amounts, as the first one is still open when the second one is created.
test.each([
  ['0.011', false],
  ['0.012', true],
])(
  'finds an unanswered order after a restart although its price followed the market: %s BTC, post only %s',
  async (amount, isPostOnly) => {
    // Servers ignore client ids now, so the order must be found by its values.
    await simulate('own-ids', { areKnown: false });
    // Turns confirmations off.
    SetAppPreferences('spotTradeOrder', false);
    const common = { symbol, side: 'BUY', orderType: 'LIMIT', amount, isPostOnly } as const;
    const unansweredForm = { ...common, price: '40000', isPriceSuggested: true };
    await sendUnanswered(unansweredForm);
    const outcome = await submitSpotOrder({ ...unansweredForm, price: '40100' }, options);
    expect(outcome).toMatchObject({ status: 'accepted', isEarlier: true });
    // `true` selects the open orders.
    const open = await firstValueFrom(_convertOrderObservable({ base: 'BTC', quote: 'USDT' }, true));
    expect(open.filter((order) => Number(order.exchangeCustomOrder?.amount) === Number(amount))).toHaveLength(
      1,
    );
  },
);

test('finds an unanswered market order although the balance is too low to repeat it', async () => {
  const form = { symbol, side: 'BUY', orderType: 'MARKET', amount: '300' } as const;
  await sendUnanswered(form);
  const outcome = await submitSpotOrder(form, { ...options, available: 100 });
  expect(outcome).toMatchObject({ status: 'accepted', isEarlier: true });
});
