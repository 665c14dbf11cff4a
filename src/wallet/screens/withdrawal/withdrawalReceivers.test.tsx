/*
 * Drives the withdrawal page as a user would and checks how it treats the receiver: an on-chain
 * address, an address with a memo, the user's own wallet or another user's UID. Each test signs in
 * first, then opens the page with route parameters and acts through roles and texts. Where a test
 * needs other server answers than the sandbox gives, it sets them up before the page opens, by a
 * fault, a simulated state or a mocked `Network` method. The sandbox is shared, so faults and
 * simulated states are undone when their test ends.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { map, of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { toRecordList } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { checksumAddress } from '@/wallet/address/ethereum';
import { chainCoins } from '@/wallet/coins/chainCoins';
import WithdrawPage from './WithdrawPage';
import { shareWithdrawPageForTests } from './withdrawPageForTests';

const { getSandbox, signIn, openWithdrawPage } = shareWithdrawPageForTests();
/**
 * 20 repeated bytes give the 40 hex digits of an address. The checksum spelling mixes upper and
 * lower case, so it differs from the lowercase form that a later test passes in.
 */
const targetAddress = checksumAddress(`0x${'ab'.repeat(20)}`);

test('uses an address on no other chain than its own, even if that was removed', async () => {
  signIn();
  const user = await openWithdrawPage({ currency: 'USDT_HECO', targetAddress });
  await screen.findByText("This coin can't be withdrawn on this network at present.");
  await user.click(screen.getByRole('button', { name: 'Choose a coin' }));
  await user.click(await screen.findByRole('button', { name: 'ETH' }));
  // ETH addresses have the same format, so the old address would look valid here. It must be
  // dropped all the same, as it was given for another chain.
  expect(await screen.findByRole('textbox', { name: 'Address' })).toHaveProperty('value', '');
  act(discardSheets);
});

test('asks to compare the address while earlier withdrawals fail to load', async () => {
  signIn();
  getSandbox().faults.add({ path: '/walletApiHost/transactions/', kind: 'serverError' });
  // Registered before the page opens, so the fault is also cleared if an expectation below fails.
  onTestFinished(getSandbox().faults.clear);
  await openWithdrawPage({ coin: 'ETH', targetAddress });
  expect(await screen.findByText(/Compare all its characters/)).toBeTruthy();
});

/** Turns on the whitelist with these addresses. */
const trustOnly = (...list: object[]) => {
  // Bound before the spy replaces the method. Calling `Network.get` inside the mock would call the
  // mock again without end.
  const get = Network.get.bind(Network);
  vi.spyOn(Network, 'get').mockImplementation((options) =>
    options.url.includes('address_book') ? (of({ is_white_list_on: true, list }) as never) : get(options),
  );
};

// Customers of some exchanges share one deposit address, and only the memo tells them apart.
test('trusts a shared address with its memo only', async () => {
  signIn();
  const address = 'rENYuLimZcWfLizVjd2kjDcJXYxTdhhPUQ';
  trustOnly({ address_id: '1', address, memo: '77', coin: 'XRP', code: 'XRP_XRP', is_white: true });
  const user = await openWithdrawPage({ coin: 'XRP' });
  await user.type(await screen.findByRole('textbox', { name: 'Address' }), address);
  const memo = screen.getByRole('textbox', { name: 'Memo' });
  // The memo is now "7", but the entry was saved with "77", so the address alone isn't enough. The
  // second "7" completes the memo and the alert goes away.
  await user.type(memo, '7');
  await screen.findByText("This address isn't trusted with this memo.");
  await user.type(memo, '7');
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());
});

test("keeps the memo of an address, even if the server doesn't say whether the chain uses memos", async () => {
  signIn();
  const post = Network.post.bind(Network);
  vi.spyOn(Network, 'post').mockImplementation((options) =>
    options.url.includes('/get_coins')
      ? (post(options).pipe(
          map((rows) => toRecordList(rows).map((row) => ({ ...row, has_tag: undefined }))),
        ) as never)
      : post(options),
  );
  // Loads the coins again through the mock, as rows cached earlier would still have `has_tag`. It
  // has to come after the spy and before the page opens.
  await queries.refresh(chainCoins.key);
  const user = await openWithdrawPage({
    coin: 'XRP',
    targetAddress: 'rENYuLimZcWfLizVjd2kjDcJXYxTdhhPUQ',
    memo: '77',
  });
  expect(await screen.findByRole('textbox', { name: 'Memo' })).toHaveProperty('value', '77');
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '30');
  await user.click(await screen.findByRole('button', { name: 'Withdraw 30 XRP' }));
  const sheet = await screen.findByRole('dialog');
  // `textContent` joins the label and its value without a space.
  expect(sheet.textContent).toContain('Memo77');
});

// Each case has a title, the saved addresses and the text of the page that the link leads to. The
// saved entry of the second case has no `is_white`, so the address is known but still not trusted.
test.each([
  ['adds it', [], 'A new address'],
  // It can't be added again.
  [
    'opens the address book, which has it already',
    [{ address: targetAddress, code: 'USDT_ERC20' }],
    'All addresses',
  ],
])("withdraws to the user's own wallet only if its address is trusted: %s", async (_, saved, nextPage) => {
  signIn();
  trustOnly(...saved);
  const [AddressAddPage, AddressBookPage] = [() => 'A new address', () => 'All addresses'];
  const user = await openPageForTests(
    { Home: () => 'Home', withdraw: WithdrawPage, AddressAddPage, AddressBookPage },
    'withdraw',
    {
      // The on-chain wallet has opened the page with its own address, in the spelling of the server.
      isFromTrelm: true,
      targetAddress: targetAddress.toLowerCase(),
    },
  );
  // The parameter was in lowercase, so finding this text shows that the page converts it to the
  // checksum spelling.
  await screen.findByText(targetAddress);
  expect(screen.queryByRole('textbox', { name: 'Address' })).toBeNull();
  expect(screen.queryByRole('button', { name: /^Network/ })).toBeNull();
  expect((await screen.findByRole('alert')).textContent).toContain('trusted');
  await user.click(screen.getByText('Add it to the trusted addresses'));
  await screen.findByText(nextPage);
});

test.each([
  ['asks for the exchange that receives a large amount', {}, 'Who receives it?'],
  ["asks for no other exchange if the user's own wallet receives it", { isFromTrelm: true }, targetAddress],
])('%s', async (_, params, text) => {
  signIn();
  await getSandbox().simulate('wallet/state', { travel_rule: true });
  // The setting lives in the sandbox, not in the page, and would otherwise still apply to later
  // tests.
  onTestFinished(async () => void (await getSandbox().simulate('wallet/state', { travel_rule: false })));
  const user = await openWithdrawPage({
    currency: 'USDT_ERC20',
    targetAddress,
    ...params,
  });
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '900');
  await user.click(await screen.findByRole('button', { name: /900 USDT/ }));
  // In the second case the dialog contains the address itself, so the question about the exchange
  // was skipped although the amount is just as large.
  expect((await screen.findByRole('dialog')).textContent).toContain(text);
  act(discardSheets);
});

// The address of the wallet isn't kept in the page's URL.
test("after a reload, the page for the user's own wallet is one for any address", async () => {
  signIn();
  // Without `targetAddress`, these parameters equal those that are left after a reload.
  await openWithdrawPage({ isFromTrelm: true });
  await screen.findByRole('textbox', { name: 'Address' });
  await waitFor(() => expect(screen.queryByText('To your wallet')).toBeNull());
});

test('finds the receiver of an internal transfer by UID', async () => {
  act(discardSheets);
  signIn();
  const user = await openWithdrawPage({ coin: 'USDT', isToUser: true });
  // A function, because the field disappears once a receiver is found and a new one is rendered
  // later. An element kept from before would be outdated.
  const uid = () => screen.findByRole('textbox', { name: 'UID of the receiver' });
  await user.type(await uid(), '123');
  // A partial UID isn't looked up before the field loses focus.
  expect(screen.queryByRole('alert')).toBeNull();
  // Typing here takes the focus off the UID field, which starts the lookup of "123".
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '25');
  await screen.findByText('No user has this UID');
  expect(screen.queryByRole('textbox', { name: 'Address' })).toBeNull();
  await user.clear(await uid());
  // The second account of the getSandbox().
  await user.type(await uid(), '20000002');
  await user.tab();
  // Screen readers announce the receiver. The focus stays on the next button, to which the Tab key moved it.
  await waitFor(() => expect(screen.getByRole('alert').textContent).toContain('UID 20000002'));
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Address book');
  await user.click(screen.getByRole('button', { name: 'Choose another receiver' }));
  expect(await uid()).toHaveProperty('value', '');
  // The field still has the focus when the button is pressed.
  await user.type(await uid(), '20000002');
  // This click also takes the focus off the field, so the receiver is looked up and confirmed
  // without a separate step in between.
  await user.click(screen.getByRole('button', { name: 'Send' }));
  const confirmation = await screen.findByRole('dialog', { name: 'Send to another user' });
  expect(confirmation.textContent).toContain('UID 20000002');
});
