/*
 * Checks the pages for transfers, spending limits and automatic transfers of a card: tests open a
 * page, work its controls, and look at the text shown or at the arguments that reach `changeCard`.
 * `changeCard` is mocked, and `Network.get` answers from `responses`. That object exists once for
 * the whole file and is read at each request, so a test can change a reply while a page is open,
 * but the change outlasts the test unless it is undone. A reply must be set before the request
 * that should get it.
 */
import { act, cleanup, screen, waitFor } from '@testing-library/react';
import type { ComponentType } from 'react';
import { EMPTY, NEVER, type Observable, of } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { changeCard } from '@/card/changeCard';
import { refreshCards } from '@/card/refreshCards';
import * as verification from '@/card/verification/verifyCardAction';
import { OutdatedError } from '@/change/checks';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { saveFieldDrafts } from '@/component/form/fieldDrafts';
import * as toasts from '@/component/toast/toast';
import { queryClient } from '@/network/query/cache';
import { Network } from '@/network/request/Network';
import PayCardAutoTransfer from './PayCardAutoTransfer';
import PayCardSpendingLimit from './PayCardSpendingLimit';
import PayCardTransfer from './PayCardTransfer';

// Rejects changes by default, so that the forms keep their input.
vi.mock('@/card/changeCard', () => ({ changeCard: vi.fn(async () => ({ status: 'rejected' })) }));

/**
 * One object serves all three periods below, so tests override a field in a copy, as in `{
 * ...limit, amount_limit: 400 }`. Changing it in place would alter every period at once.
 */
const limit = { amount_limit: 500, max_amount_limit: 1000, used_amount_limit: 20 };
/** The server calls the spot account "bot_account". */
const spot = { product_id: '0', product_name: 'bot_account' };
const product = { product_id: '303', product_name: 'XRP/USDT' };
/**
 * The keys are the ends of request paths. The spot balance has nine decimals on purpose of the
 * tests, which expect 900.12 on display and 900.123456 in a transfer.
 */
const responses = {
  'card/list': {
    list: ['5', '6'].map((card_id) => ({ card_id, card_type: 'NORMAL', status: 'ACTIVE', is_owner: true })),
  },
  'master_card/list': { list: [] },
  'card/balance': { list: [{ card_id: '5', coin: 'USDT', free: '40', assets: '40', frozen: '0' }] },
  'card/transfer_sources': {
    source_list: [
      { ...spot, coin: 'USDT', free: '900.123456789' },
      { ...product, coin: 'USDT', free: '250' },
    ],
  },
  'card/spending_limit': { TRANSACTION: limit, DAY: limit, MONTH: limit },
  'card/auto_transfer': {
    coin: 'USDT',
    enabled: true,
    trigger_amount: '100',
    transfer_amount: '200',
    transfer_source_list: [spot],
  },
};
beforeEach(() => {
  // No server listens at this address: all responses are mocked.
  signInForTests('http://127.0.0.1:9', {});
  // Forgets earlier calls but keeps the rejecting implementation, so that `not.toHaveBeenCalled`
  // and `mock.results[0]` refer to the current test.
  vi.mocked(changeCard).mockClear();
  // Runs before each test, and so also replaces an implementation that an earlier test has set.
  vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
    // The slash keeps similar paths apart: a URL that ends in `/master_card/list` doesn't end in
    // `/card/list`, so it gets its own empty list.
    const match = Object.entries(responses).find(([path]) => url.endsWith(`/${path}`));
    // A path without an entry gets an empty object instead of an error.
    return of(match?.[1] ?? {}) as never;
  });
});

/**
 * The part of the card that a change is expected to carry. Arguments are compared as whole
 * objects, so an additional field with a value, such as the status, would fail the tests.
 */
const card = { card_id: '5', issuer: 'VISA' };
/**
 * The first key of `page` names the page to open, hence calls like `open({ PayCardTransfer })`.
 * The default card is the one that has a balance in `responses`.
 */
const open = (page: Record<string, ComponentType>, card_id = '5') =>
  openPageForTests({ Home: () => 'Home', ...page }, Object.keys(page)[0]!, { card_id });
/**
 * A string must match the whole accessible name, a pattern just a part. The search repeats until
 * there is a match and rejects after a timeout, so awaiting it is an assertion in itself.
 */
const button = (name: string | RegExp) => screen.findByRole('button', { name });
const field = (name: string) => screen.findByRole('textbox', { name });
const isDisabled = async (name: string) => (await button(name)).getAttribute('aria-disabled') === 'true';

test('transfers the whole balance of a source to the card, and that of the card to the spot account', async () => {
  const user = await open({ PayCardTransfer });
  // Waits until the sources have loaded, because "All" takes its amount from the balance.
  await screen.findByText('900.12 USDT');
  await user.click(await button('All'));
  // Transfers to cards have at most six decimals.
  await user.click(await button('Transfer 900.123456 USDT'));
  expect(changeCard).toHaveBeenLastCalledWith(
    'moveIn',
    { card, coin: 'USDT', amount: '900.123456', product_id: '0' },
    expect.anything(),
  );
  // The mocked rejection leaves the form usable, so the same page can go on with the opposite
  // direction.
  await user.click(await button('Switch direction'));
  await user.click(await button('All'));
  await user.click(await button('Transfer 40 USDT'));
  // No `product_id` here: money from the card goes to the spot account, whichever source was
  // selected.
  expect(changeCard).toHaveBeenLastCalledWith(
    'moveOut',
    { card, coin: 'USDT', amount: '40' },
    expect.anything(),
  );
});

test('transfers at most what leaves the minimum in an earn product, if its balance has too many decimals to be emptied', async () => {
  const [, earnSource] = responses['card/transfer_sources'].source_list;
  // Eight decimals, while a transfer can have six, so no transfer can empty this product.
  vi.spyOn(earnSource!, 'free', 'get').mockReturnValue('250.12345678');
  Object.assign(responses, { product_detail: { product_id: '303', coin: 'USDT', min_amount: '50' } });
  const user = await open({ PayCardTransfer });
  await user.click(await button(/Spot account/));
  await user.click(await screen.findByText('Arbitrage-XRP/USDT'));
  // This would leave 0.00000078 USDT, which is more than nothing but less than the minimum of 50.
  await user.type(await field('Amount'), '250.123456');
  await screen.findByText("The rest would be below this product's minimum.");
  expect(await isDisabled('Transfer')).toBe(true);
  // 250.12345678 less the minimum of 50 is 200.12345678, which is cut to 200.123456.
  await user.click(await button('All'));
  expect(await isDisabled('Transfer 200.123456 USDT')).toBe(false);
});

test.each([
  // 0.3% of 100. "P3D": for withdrawals within three days after the investment.
  ['fee known', [{ before_invest_duration: 'P3D', rate: '0.003' }], ['0.30 USDT', '99.70 USDT']],
  ['fee unknown', undefined, ['--', '--']],
])(
  'shows the fee for an early withdrawal from arbitrage before the transfer: %s',
  async (_, redeem_fees, figures) => {
    Object.assign(responses, { product_detail: { product_id: '303', coin: 'USDT', redeem_fees } });
    const user = await open({ PayCardTransfer });
    await user.click(await button(/Spot account/));
    await user.click(await screen.findByText('Arbitrage-XRP/USDT'));
    await user.type(await field('Amount'), '100');
    // The index pairs each title with its figure: for 100 USDT, a fee of 0.30 and a rest of 99.70,
    // or "--" for both if the fee is unknown.
    for (const [i, title] of ['Highest fee for leaving early', 'After the fee, at least'].entries()) {
      const row = (await screen.findByText(title)).parentElement;
      // The row's text is the title directly followed by the figure. The check repeats, as the
      // figure can change once the product's details arrive.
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
  // The rate that the page displays. It must be set before the page opens.
  setFee('0.003');
  const actual = await vi.importActual<typeof import('@/card/changeCard')>('@/card/changeCard');
  // Runs the real `changeCard` for one call, because the comparison of the fees takes place there
  // and not in the form.
  vi.mocked(changeCard).mockImplementationOnce(actual.changeCard);
  // `EMPTY` completes without a value, like a verification that the user closes. The real change
  // then ends as "stopped" before it sends anything.
  const verify = vi.spyOn(verification, 'verifyCardAction').mockReturnValue(EMPTY);
  const user = await open({ PayCardTransfer });
  await user.click(await button(/Spot account/));
  await user.click(await screen.findByText('Arbitrage-XRP/USDT'));
  await user.type(await field('Amount'), '100');
  await screen.findByText('0.30 USDT');
  // Changes the server's reply after the page has shown 0.30 USDT, so the form still holds the old
  // fee when the button is pressed.
  setFee(latestRate);
  await user.click(await button('Transfer 100 USDT'));
  // The recorded result is the promise of the real function, so awaiting it gives the outcome of
  // the change.
  const outcome = await vi.mocked(changeCard).mock.results[0]?.value;
  // The request would follow the verification, which the user cancels here.
  expect(verify).toHaveBeenCalledTimes(isSent ? 1 : 0);
  expect(outcome).toMatchObject(
    isSent ? { status: 'stopped' } : { status: 'rejected', error: new OutdatedError() },
  );
});

test('offers no transfer from arbitrage while its terms are loading', async () => {
  const get = vi.mocked(Network.get);
  // Keeps the implementation from `beforeEach`, which goes on answering the other requests.
  const respond = get.getMockImplementation();
  get.mockImplementation((request) =>
    request.url.endsWith('/product_detail') ? NEVER : (respond?.(request) ?? EMPTY),
  );
  const user = await open({ PayCardTransfer });
  await user.type(await field('Amount'), '100');
  // A transfer from the spot account doesn't depend on product details. This also shows that the
  // amount isn't what disables the button below.
  expect(await isDisabled('Transfer 100 USDT')).toBe(false);
  await user.click(await button(/Spot account/));
  await user.click(await screen.findByText('Arbitrage-XRP/USDT'));
  expect(await isDisabled('Transfer 100 USDT')).toBe(true);
  // Testing Library waits one second by default, which can be too short for this message.
  await screen.findByText(/isn't known yet/, undefined, { timeout: 4000 });
});

test('suggests a deposit only if the spot account lacks the money for a transfer', async () => {
  const showError = vi.spyOn(toasts, 'showErrorToast').mockReturnValue();
  const user = await open({ PayCardTransfer });
  // The mocked `changeCard` doesn't report outcomes, so this passes a rejection to the `onOutcome`
  // callback that the form supplied with its last call.
  const reject = async () => {
    await user.click(await button(/^Transfer 100 USDT/));
    // -2010: insufficient balance.
    const error = { code: -2010 };
    vi.mocked(changeCard).mock.lastCall?.[2]?.onOutcome?.({ status: 'rejected', error, done: 0 });
  };
  const shownError = () => showError.mock.lastCall?.[0];
  await user.type(await field('Amount'), '100');
  await reject();
  // For the spot account, the error arrives unchanged, with the code.
  expect(shownError()).toEqual({ code: -2010 });
  await user.click(await button(/Spot account/));
  await user.click(await screen.findByText('Arbitrage-XRP/USDT'));
  await reject();
  // Makes sure that the second rejection belongs to a transfer from arbitrage.
  expect(vi.mocked(changeCard).mock.lastCall?.[1]).toMatchObject({ product_id: '303' });
  // Without the code, no deposit is offered.
  expect(shownError()).toEqual({ message: 'Your available balance is too low.' });
});

test('allows a retry although a transfer with an unknown outcome may have used the balance', async () => {
  const user = await open({ PayCardTransfer });
  await user.type(await field('Amount'), '5000');
  // More than the balance of the spot account.
  expect(await isDisabled('Transfer')).toBe(true);
  const choice = { card, coin: 'USDT', amount: '5000', product_id: '0' };
  // "card/5" is the lock key for changes of this card.
  const resolveRequest = await simulateLostResponse('card/5', choice);
  await user.click(await button('Transfer 5,000 USDT'));
  expect(changeCard).toHaveBeenLastCalledWith('moveIn', choice, expect.anything());
  await resolveRequest();
});

const setCardStatus = (status: string) => {
  // Changes the first card of the list, which is card 5. The status must be restored because later
  // tests read the same object.
  responses['card/list'].list[0]!.status = status;
  onTestFinished(() => void (responses['card/list'].list[0]!.status = 'ACTIVE'));
};

test.each([
  ['card.moveIn', 1],
  ['card.setLimits', 0],
] as const)(
  'an empty form mentions unanswered transfers, but no other changes: %s',
  async (changeName, noticeCount) => {
    const resolveRequest = await simulateLostResponse('card/5', {}, changeName);
    // Registered before the assertions, so that the simulated request is also ended when one of
    // them fails.
    onTestFinished(() => void resolveRequest());
    await open({ PayCardTransfer });
    // Waits for the loaded form. Otherwise, the case that expects no notice could pass before
    // anything is displayed.
    await screen.findByText('900.12 USDT');
    await waitFor(() => expect(screen.queryAllByText(/^No answer arrived/)).toHaveLength(noticeCount));
  },
);

test('money can be withdrawn from a cancelled card, but not transferred to it', async () => {
  setCardStatus('CANCELLED');
  const user = await open({ PayCardTransfer });
  // "All" gives the card's 40 USDT without a switch of direction, so the form starts with the
  // withdrawal.
  await user.click(await button('All'));
  await user.click(await button('Transfer 40 USDT'));
  expect(changeCard).toHaveBeenLastCalledWith(
    'moveOut',
    { card, coin: 'USDT', amount: '40' },
    expect.anything(),
  );
  expect(screen.queryByRole('button', { name: 'Switch direction' })).toBeNull();
});

test('the transfer form changes its direction if the card is cancelled while it is open', async () => {
  const user = await open({ PayCardTransfer });
  await user.click(await button('All'));
  // The form must have its first direction before the status changes, or the test would show
  // nothing about an open form.
  await button('Transfer 900.123456 USDT');
  setCardStatus('CANCELLED');
  await act(refreshCards);
  // Wait for the new direction before pressing "All" again: until then, the button would still
  // fill in the balance of the spot account.
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Switch direction' })).toBeNull());
  await user.click(await button('All'));
  await button('Transfer 40 USDT');
});

test('an amount that was typed for one card does not return for another', async () => {
  const user = await open({ PayCardTransfer });
  await user.type(await field('Amount'), '12');
  // Drafts are saved explicitly before `cleanup` removes the page.
  saveFieldDrafts();
  cleanup();
  await open({ PayCardTransfer }, '6');
  expect(await field('Amount')).toHaveProperty('value', '');
  cleanup();
  // Back at card 5, the 12 returns. This proves that the empty field of card 6 wasn't caused by a
  // lost draft.
  await open({ PayCardTransfer });
  expect(await field('Amount')).toHaveProperty('value', '12');
});

test('a card with an unknown status accepts transfers, as the service decides', async () => {
  setCardStatus('a new word');
  const user = await open({ PayCardTransfer });
  await user.click(await button('All'));
  await user.click(await button('Transfer 900.123456 USDT'));
  expect(changeCard).toHaveBeenLastCalledWith('moveIn', expect.anything(), expect.anything());
});

test('saves all limits together, and none above its maximum', async () => {
  const user = await open({ PayCardSpendingLimit });
  // Without an edit, there is nothing to save.
  expect(await isDisabled('Save limits')).toBe(true);
  const day = await field('Per day');
  await user.clear(day);
  // Above the maximum of 1000. The button can be pressed, but no change may be sent, not even for
  // the two valid limits.
  await user.type(day, '1500');
  await user.click(await button('Save limits'));
  expect(changeCard).not.toHaveBeenCalled();
  await user.clear(day);
  await user.type(day, '800');
  // Overrides the default rejection once, so that the page treats 800 as saved.
  vi.mocked(changeCard).mockResolvedValueOnce({ status: 'accepted', reply: true });
  await user.click(await button('Save limits'));
  // The values on which the edit is based.
  const displayed = { TRANSACTION: 500, DAY: 500, MONTH: 500 };
  expect(changeCard).toHaveBeenLastCalledWith('setLimits', { card, ...displayed, DAY: 800, displayed });
  // The next edit is based on what was saved.
  await user.clear(day);
  // The mocked server still answers 500, so the 800 expected in `displayed` has to come from the
  // accepted change.
  await user.type(day, '900');
  await user.click(await button('Save limits'));
  const saved = { ...displayed, DAY: 800 };
  expect(changeCard).toHaveBeenLastCalledWith('setLimits', {
    card,
    ...displayed,
    DAY: 900,
    displayed: saved,
  });
});

test('bases the edit of a limit on the value displayed when the user began to type', async () => {
  // Fakes intervals alone. `setTimeout` stays real, so that waiting for elements can still time
  // out.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  onTestFinished(() => void Object.assign(responses['card/spending_limit'], { DAY: limit, MONTH: limit }));
  const changeOnOtherDevice = async (limits: object, displayedText: string) => {
    Object.assign(responses['card/spending_limit'], limits);
    // The page updates the limits every 10 seconds.
    vi.advanceTimersByTime(10_000);
    // Proves that the new limits have reached the page before the test goes on.
    await screen.findByDisplayValue(displayedText);
  };
  const user = await open({ PayCardSpendingLimit });
  const day = await field('Per day');
  // Arrives before the user types, so 400 becomes the basis of the edit.
  await changeOnOtherDevice({ DAY: { ...limit, amount_limit: 400 } }, '400');
  await user.clear(day);
  await user.type(day, '200');
  // Arrives while 200 is typed. The day's basis must stay 400 instead of becoming 350, so that the
  // conflict can be noticed. The month is unedited and follows to 300, which is also the text to
  // wait for, as the day's field keeps showing 200.
  await changeOnOtherDevice(
    { DAY: { ...limit, amount_limit: 350 }, MONTH: { ...limit, amount_limit: 300 } },
    '300',
  );
  await user.click(await button('Save limits'));
  expect(changeCard).toHaveBeenLastCalledWith('setLimits', {
    card,
    TRANSACTION: 500,
    DAY: 200,
    MONTH: 300,
    displayed: { TRANSACTION: 500, DAY: 400, MONTH: 300 },
  });
});

test('derives neither spending nor declined payments from stored limits, which can be from an earlier month', async () => {
  // The limit of 500 is used up completely, so further payments would be declined.
  const used = { ...limit, used_amount_limit: 500 };
  // Must be read before the mock is replaced, or the new implementation would call itself.
  const get = vi.mocked(Network.get).getMockImplementation()!;
  const respondWith = (limits: Observable<object>) =>
    vi
      .mocked(Network.get)
      .mockImplementation((request) =>
        request.url.endsWith('/spending_limit') ? (limits as never) : get(request),
      );
  respondWith(of({ TRANSACTION: limit, DAY: used, MONTH: used }));
  await open({ PayCardSpendingLimit });
  await screen.findByText('New payments are declined');
  // One match for the day and one for the month.
  expect(screen.getAllByText(/already spent/)).toHaveLength(2);
  expect(screen.getByText('500')).toBeTruthy();
  // Opens the page again with the stored copy only.
  cleanup();
  // Empties the cache in memory. Together with `NEVER`, this leaves the stored copy as the source
  // of the limits.
  queryClient.clear();
  respondWith(NEVER);
  await open({ PayCardSpendingLimit });
  // The fields must be there first, as the two checks for absent texts would also pass on an empty
  // page.
  await field('Per day');
  expect(screen.queryByText(/declined$/)).toBeNull();
  expect(screen.queryByText('500')).toBeNull();
});

test('saves the order of sources for automatic transfers, and turns them off without unsaved edits', async () => {
  const user = await open({ PayCardAutoTransfer });
  expect(await isDisabled('Save changes')).toBe(true);
  // Adds the product after the spot account. Moving it up then gives the order product, spot.
  await user.click(await button('Also take from Arbitrage-XRP/USDT'));
  await user.click(await button('Move Arbitrage-XRP/USDT up'));
  await user.click(await button('Save changes'));
  const setting = responses['card/auto_transfer'];
  const newSetting = { ...setting, transfer_source_list: [product, spot] };
  expect(changeCard).toHaveBeenLastCalledWith(
    'setAutoTransfer',
    { card, ...newSetting, displayed: setting },
    expect.anything(),
  );
  // The new order was rejected, so it is still unsaved.
  await waitFor(async () => expect(await isDisabled('Turn off')).toBe(false));
  // Sends the stored setting with just `enabled` changed, so the unsaved order isn't saved along
  // with it.
  await user.click(await button('Turn off'));
  expect(changeCard).toHaveBeenLastCalledWith(
    'setAutoTransfer',
    { card, ...setting, enabled: false, displayed: setting },
    expect.anything(),
  );
});
