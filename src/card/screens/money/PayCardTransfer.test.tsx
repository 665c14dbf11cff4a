/*
 * Drives the transfer page as a user would and checks which change it requests, in both directions
 * and from different sources. `changeCard` is a mock whose arguments are compared; one test uses
 * the real function up to the verification. Tests alter `responses` before `open` to set the
 * scene, or afterwards to imitate a change on the server. Others simulate a lost response, a
 * cancelled card or a saved draft.
 */
import { act, cleanup, screen, waitFor } from '@testing-library/react';
import { EMPTY, NEVER } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { changeCard } from '@/card/changeCard';
import { refreshCards } from '@/card/refreshCards';
import * as verification from '@/card/verification/verifyCardAction';
import { OutdatedError } from '@/change/checks';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { saveFieldDrafts } from '@/component/form/fieldDrafts';
import * as toasts from '@/component/toast/toast';
import { Network } from '@/network/request/Network';
import { button, card, field, isDisabled, mockCardServer, open } from './moneyPagesForTests';
import PayCardTransfer from './PayCardTransfer';

// Rejects changes by default, so that the forms keep their input.
vi.mock('@/card/changeCard', () => ({ changeCard: vi.fn(async () => ({ status: 'rejected' })) }));

let responses: ReturnType<typeof mockCardServer>;
beforeEach(() => {
  responses = mockCardServer();
  vi.mocked(changeCard).mockClear();
});

test('transfers the whole balance of a source to the card, and that of the card to the spot account', async () => {
  const user = await open({ PayCardTransfer });
  // The balance is displayed only once the sources are loaded, and "All" depends on it.
  await screen.findByText('900.12 USDT');
  await user.click(await button('All'));
  // Transfers to cards have at most six decimals.
  await user.click(await button('Transfer 900.123456 USDT'));
  // `product_id` "0" stands for the spot account as the source. The transfer back, below, has no
  // `product_id`.
  expect(changeCard).toHaveBeenLastCalledWith(
    'moveIn',
    { card, coin: 'USDT', amount: '900.123456', product_id: '0' },
    expect.anything(),
  );
  // After the switch, "All" refers to the card's own balance of 40.
  await user.click(await button('Switch direction'));
  await user.click(await button('All'));
  await user.click(await button('Transfer 40 USDT'));
  expect(changeCard).toHaveBeenLastCalledWith(
    'moveOut',
    { card, coin: 'USDT', amount: '40' },
    expect.anything(),
  );
});

test('transfers at most what leaves the minimum in an earn product, if its balance has too many decimals to be emptied', async () => {
  const [, earnSource] = responses['card/transfer_sources'].source_list;
  // Typing 250.123456, the most that six decimals allow, would leave 0.00000078 in the product:
  // neither empty nor the minimum of 50.
  vi.spyOn(earnSource!, 'free', 'get').mockReturnValue('250.12345678');
  Object.assign(responses, { product_detail: { product_id: '303', coin: 'USDT', min_amount: '50' } });
  const user = await open({ PayCardTransfer });
  await user.click(await button(/Spot account/));
  await user.click(await screen.findByText('Arbitrage-XRP/USDT'));
  await user.type(await field('Amount'), '250.123456');
  await screen.findByText("The rest would be below this product's minimum.");
  expect(await isDisabled('Transfer')).toBe(true);
  await user.click(await button('All'));
  // 250.12345678 minus the minimum of 50 is 200.12345678, cut to six decimals. The rest is then
  // just above 50.
  expect(await isDisabled('Transfer 200.123456 USDT')).toBe(false);
});

test.each([
  // 0.3% of 100. "P3D": for withdrawals within three days after the investment.
  ['fee known', [{ before_invest_duration: 'P3D', rate: '0.003' }], ['0.30 USDT', '99.70 USDT']],
  ['fee unknown', undefined, ['--', '--']],
])(
  'shows the fee for an early withdrawal from arbitrage before the transfer: %s',
  async (_, redeem_fees, figures) => {
    // Without `redeem_fees`, no fee can be calculated, and both rows keep their dashes.
    Object.assign(responses, { product_detail: { product_id: '303', coin: 'USDT', redeem_fees } });
    const user = await open({ PayCardTransfer });
    await user.click(await button(/Spot account/));
    await user.click(await screen.findByText('Arbitrage-XRP/USDT'));
    await user.type(await field('Amount'), '100');
    for (const [i, title] of ['Highest fee for leaving early', 'After the fee, at least'].entries()) {
      const row = (await screen.findByText(title)).parentElement;
      // The row's text is its title followed directly by the figure. The check is repeated because
      // dashes are displayed until the product has loaded.
      await waitFor(() => expect(row?.textContent).toBe(title + String(figures[i])));
    }
  },
);

test.each([
  ['sends a transfer from arbitrage at the displayed fee', '0.003', true],
  ['rejects a transfer from arbitrage if the fee has changed since it was displayed', '0.01', false],
])('%s', async (_, latestRate, isSent) => {
  const setFee = (rate: string) => {
    const redeem_fees = [{ before_invest_duration: 'P3D', rate }];
    Object.assign(responses, { product_detail: { product_id: '303', coin: 'USDT', redeem_fees } });
  };
  setFee('0.003');
  const actual = await vi.importActual<typeof import('@/card/changeCard')>('@/card/changeCard');
  // The real function runs once here, so that its check of the displayed fee against the latest
  // one takes place. Later calls get the rejecting mock again.
  vi.mocked(changeCard).mockImplementationOnce(actual.changeCard);
  // An observable that completes without a value acts as a cancelled verification, so no transfer
  // is sent.
  const verify = vi.spyOn(verification, 'verifyCardAction').mockReturnValue(EMPTY);
  const user = await open({ PayCardTransfer });
  await user.click(await button(/Spot account/));
  await user.click(await screen.findByText('Arbitrage-XRP/USDT'));
  await user.type(await field('Amount'), '100');
  // The fee must be on display before the rate changes, as the transfer is based on it: 0.003 of
  // 100 is 0.30.
  await screen.findByText('0.30 USDT');
  // At a rate of 0.01 the fee would be 1 instead of 0.30, so the change is rejected before the
  // verification. In the other case the rate stays the same.
  setFee(latestRate);
  await user.click(await button('Transfer 100 USDT'));
  // The click doesn't wait for the change to end, so its promise is taken from the mock. Index 0
  // is this test's call, as `beforeEach` clears earlier ones.
  const outcome = await vi.mocked(changeCard).mock.results[0]?.value;
  // The request would follow the verification, which the user cancels here.
  expect(verify).toHaveBeenCalledTimes(isSent ? 1 : 0);
  expect(outcome).toMatchObject(
    isSent ? { status: 'stopped' } : { status: 'rejected', error: new OutdatedError() },
  );
});

test('offers no transfer from arbitrage while its terms are loading', async () => {
  const get = vi.mocked(Network.get);
  const respond = get.getMockImplementation();
  // The product's terms never arrive, while other requests are answered as usual.
  get.mockImplementation((request) =>
    request.url.endsWith('/product_detail') ? NEVER : (respond?.(request) ?? EMPTY),
  );
  const user = await open({ PayCardTransfer });
  await user.type(await field('Amount'), '100');
  // The same amount is allowed from the spot account, so it is the choice of arbitrage that
  // disables the button below.
  expect(await isDisabled('Transfer 100 USDT')).toBe(false);
  await user.click(await button(/Spot account/));
  await user.click(await screen.findByText('Arbitrage-XRP/USDT'));
  expect(await isDisabled('Transfer 100 USDT')).toBe(true);
  // `findByText` gives up after one second by default, which is too short for a text that appears
  // with a delay.
  await screen.findByText(/isn't known yet/, undefined, { timeout: 4000 });
});

test('suggests a deposit only if the spot account lacks the money for a transfer', async () => {
  const showError = vi.spyOn(toasts, 'showErrorToast').mockReturnValue();
  const user = await open({ PayCardTransfer });
  const reject = async () => {
    await user.click(await button(/^Transfer 100 USDT/));
    // -2010: insufficient balance.
    const error = { code: -2010 };
    // The mock doesn't report outcomes itself, so the test calls the `onOutcome` that the page
    // passed as part of the third argument.
    vi.mocked(changeCard).mock.lastCall?.[2]?.onOutcome?.({ status: 'rejected', error, done: 0 });
  };
  const shownError = () => showError.mock.lastCall?.[0];
  await user.type(await field('Amount'), '100');
  await reject();
  // For the spot account, the error reaches the toast unchanged, with its code.
  expect(shownError()).toEqual({ code: -2010 });
  await user.click(await button(/Spot account/));
  await user.click(await screen.findByText('Arbitrage-XRP/USDT'));
  await reject();
  // Confirms that the second attempt really used the product, so the different message is due to
  // the source.
  expect(vi.mocked(changeCard).mock.lastCall?.[1]).toMatchObject({ product_id: '303' });
  // Without the code, no deposit is offered.
  expect(shownError()).toEqual({ message: 'Your available balance is too low.' });
});

test('allows a retry although a transfer with an unknown outcome may have used the balance', async () => {
  const user = await open({ PayCardTransfer });
  await user.type(await field('Amount'), '5000');
  // More than the balance of the spot account.
  expect(await isDisabled('Transfer')).toBe(true);
  // Equals what the form will send, as the assertion below confirms. The lost response thus
  // belongs to the same transfer, and the click is a retry.
  const choice = { card, coin: 'USDT', amount: '5000', product_id: '0' };
  // "card/5" is the lock key for changes of this card.
  const resolveRequest = await simulateLostResponse('card/5', choice);
  // 5,000 is still more than the balance of 900.12, but the button is enabled now, because the
  // first attempt may already have taken the money.
  await user.click(await button('Transfer 5,000 USDT'));
  expect(changeCard).toHaveBeenLastCalledWith('moveIn', choice, expect.anything());
  // Ends the simulated request, so that it doesn't stay open for later tests.
  await resolveRequest();
});

/**
 * Changes the response only. A page that is already open notices it after `refreshCards`.
 */
const setCardStatus = (status: string) => {
  responses['card/list'].list[0]!.status = status;
};

test.each([
  ['card.moveIn', 1],
  ['card.setLimits', 0],
] as const)(
  'an empty form mentions unanswered transfers, but no other changes: %s',
  async (changeName, noticeCount) => {
    const resolveRequest = await simulateLostResponse('card/5', {}, changeName);
    // Registered before the assertions, so that the request also ends if one of them fails.
    onTestFinished(() => void resolveRequest());
    await open({ PayCardTransfer });
    // Waits for the loaded page. Otherwise the case that expects no notice would pass before one
    // could appear.
    await screen.findByText('900.12 USDT');
    await waitFor(() => expect(screen.queryAllByText(/^No answer arrived/)).toHaveLength(noticeCount));
  },
);

test('money can be withdrawn from a cancelled card, but not transferred to it', async () => {
  setCardStatus('CANCELLED');
  const user = await open({ PayCardTransfer });
  await user.click(await button('All'));
  await user.click(await button('Transfer 40 USDT'));
  expect(changeCard).toHaveBeenLastCalledWith(
    'moveOut',
    { card, coin: 'USDT', amount: '40' },
    expect.anything(),
  );
  // Without this button, the user can't get back to transfers to the card.
  expect(screen.queryByRole('button', { name: 'Switch direction' })).toBeNull();
});

test('the transfer form changes its direction if the card is cancelled while it is open', async () => {
  const user = await open({ PayCardTransfer });
  await user.click(await button('All'));
  await button('Transfer 900.123456 USDT');
  setCardStatus('CANCELLED');
  // `act` lets React apply the updates that the refresh causes outside of a user action.
  await act(refreshCards);
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Switch direction' })).toBeNull());
  // The direction has changed, so "All" is pressed again and now gives the card's 40 instead of
  // 900.123456.
  await user.click(await button('All'));
  await button('Transfer 40 USDT');
});

test('an amount that was typed for one card does not return for another', async () => {
  const user = await open({ PayCardTransfer });
  await user.type(await field('Amount'), '12');
  // Stores the typed text before `cleanup` unmounts the form that holds it.
  saveFieldDrafts();
  cleanup();
  // The second argument opens the page for another card.
  await open({ PayCardTransfer }, '6');
  expect(await field('Amount')).toHaveProperty('value', '');
  cleanup();
  await open({ PayCardTransfer });
  // The draft is still there for the first card, so the empty field above wasn't due to a draft
  // that had been lost.
  expect(await field('Amount')).toHaveProperty('value', '12');
});

test('a card with an unknown status accepts transfers, as the service decides', async () => {
  setCardStatus('a new word');
  const user = await open({ PayCardTransfer });
  await user.click(await button('All'));
  await user.click(await button('Transfer 900.123456 USDT'));
  // Only the direction matters here: the page still starts with a transfer to the card, unlike for
  // a cancelled one.
  expect(changeCard).toHaveBeenLastCalledWith('moveIn', expect.anything(), expect.anything());
});
