import { firstValueFrom, of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { OutdatedError } from '@/change/checks';
import { PricesUnavailableError } from '@/change/requireLivePrice';
import { queries } from '@/network/query/queries';
import { notifyUserChange } from '@/network/user/userChange';
import * as service from '@/wallet/cardPurchase/cardService';
import { cardBind, cards, getCardOrders, getCardPrice } from '@/wallet/cardPurchase/cardService';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { payForCoins } from './payForCoins';

/** Submits the card service's page, as the user does to add a card. Returns the id of the card. */
const bindCard = async (number = '4242 4242 4242 4242') => {
  const url = await firstValueFrom(cardBind('web', 'Anna Smith'));
  const pass = new URL(url ?? '').searchParams.get('pass') ?? '';
  const card = new URLSearchParams({ pass, number, expiry: '12/30' });
  await fetch(url ?? '', { method: 'POST', body: card });
  return (await queries.fetch(cards)).at(-1)?.id ?? '';
};

// Price as a factor of the displayed one, displayed fee, and whether the card is charged. The price may rise by up to 0.5%.
test.each([
  [0.95, '2', true],
  [1.003, '2.01', true],
  [1.05, '2', false],
  [undefined, '2', false],
  // The current fee is 2 USD.
  [1, '1.99', false],
])(
  'pays by card at %d of the displayed price, with a displayed fee of %s: %s',
  async (factor, fee, isPaid) => {
    const sandbox = await startSandbox();
    onTestFinished(() => sandbox.close());
    signInForTests(sandbox.origin, signedIn);
    await sandbox.simulate('wallet/state', { kyc_level: 2 });
    const cardId = await bindCard();
    const price = await firstValueFrom(getCardPrice('BTC', 'USD'));
    if (factor) await sandbox.simulate('price', { coin: 'BTC', factor });
    // The new price applies from the next second on.
    await sandbox.simulate('clock', { shift: 5000 });
    const orders = () => firstValueFrom(getCardOrders({ page: 1, pageSize: 50 }));
    const before = await orders();
    // The app receives a response without a price.
    if (!factor) vi.spyOn(service, 'getCardPrice').mockReturnValue(of(undefined));
    const outcome = await payForCoins(
      { cardId, amount: '100', fiat: 'USD', coin: 'BTC' },
      { price: price ?? '', fee },
    );
    const error = factor ? new OutdatedError() : new PricesUnavailableError();
    expect(outcome).toMatchObject(isPaid ? { status: 'accepted' } : { status: 'rejected', error });
    expect(await orders()).toHaveLength(before.length + Number(isPaid));
  },
);

// `areKnown`: the server's records contain the ids of requests.
test.each([
  ['with another card', true],
  ['after a restart, if the server stores no request ids', false],
])(
  'charges a purchase once if it is repeated after a lost response: %s',
  async (_, areKnown) => {
    const sandbox = await startSandbox();
    onTestFinished(() => sandbox.close());
    signInForTests(sandbox.origin, signedIn);
    await sandbox.simulate('wallet/state', { kyc_level: 2 });
    const [first, second] = [await bindCard(), await bindCard('5555 5555 5555 4444')];
    // The displayed fee is higher than the current one, so the payment isn't rejected.
    const displayedTerms = { price: (await firstValueFrom(getCardPrice('BTC', 'USD'))) ?? '', fee: '3' };
    const pay = (cardId: string, amount: string) =>
      payForCoins({ cardId, amount, fiat: 'USD', coin: 'BTC', typedCoins: '0.002' }, displayedTerms);
    const orders = () => firstValueFrom(getCardOrders({ page: 1, pageSize: 50 }));
    // The payment succeeds, but its response and the list of orders are lost.
    const lostResponse = { path: '/fiatUnionHost/card/orders', kind: 'lostResponse' };
    await sandbox.simulate('faults', lostResponse);
    expect(await pay(first, '130')).toMatchObject({ status: 'unknown' });
    sandbox.faults.clear();
    if (!areKnown) {
      // Without its id, the payment can only be found by its values in the list of orders.
      await sandbox.simulate('own-ids', { areKnown });
      // Clears the app's memory.
      notifyUserChange();
    }
    // The same quantity of coins now costs slightly more, but still counts as the same purchase.
    expect(await pay(second, '130.01')).toMatchObject({ status: 'accepted', isEarlier: true });
    expect(await orders()).toMatchObject([{ lastDigits: '4242', amount: '130' }]);
  },
  60_000,
);
