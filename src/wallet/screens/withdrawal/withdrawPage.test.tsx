import { act, screen, waitFor } from '@testing-library/react';
import { map, of } from 'rxjs';
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { AccountService } from '@/account/client/AccountService';
import { AccountType } from '@/account/client/AccountType';
import { OtpState } from '@/account/client/OtpState';
import { kycData, refreshKycData } from '@/account/kyc/kycSlice';
import { AccountRiskLevel } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { setBusy } from '@/change/busy';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { toRecordList } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { checksumAddress } from '@/wallet/address/ethereum';
import { chainCoins } from '@/wallet/coins/chainCoins';
import { refreshRemainingQuota } from '@/wallet/withdrawal/quotas';
import { demoAccount } from '../../../../sandbox/core/demoAccount';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { chainCoins as sandboxCoins } from '../../../../sandbox/wallet/chainCoins';
import { dedupeKeyOf, withdrawalLockKey } from './submitWithdrawal';
import WithdrawPage from './WithdrawPage';

let sandbox: Sandbox;
beforeAll(async () => {
  vi.stubGlobal('WebSocket', WebSocket);
  sandbox = await startSandbox();
  // Withdrawals require an identity.
  await fetch(`${sandbox.origin}/accountServiceHost/user/save_kyc_info_v2`, {
    method: 'POST',
    headers: { authorization: demoAccount.awsToken, 'content-type': 'application/json' },
    body: JSON.stringify({ country: 'DEU' }),
  });
});
afterAll(async () => {
  vi.unstubAllGlobals();
  await sandbox.close();
});

const chainsOf = (name: string) => sandboxCoins.filter(({ coin }) => coin === name);
const targetAddress = checksumAddress(`0x${'ab'.repeat(20)}`);

const signIn = (riskLevel: AccountRiskLevel = AccountRiskLevel.low) =>
  signInForTests(sandbox.origin, signedIn, {
    riskLevel,
    accounts: [{ account: 'a@velkor.test', account_type: AccountType.email, account_info_tag: 'master' }],
    otpState: OtpState.BOUND,
  });

// Internal transfers only show their chain then, so that the user can select an open one.
test.each([{}, { isToUser: true }])(
  'keeps a chain that closes, and offers the others: %j',
  async (params) => {
    signIn();
    const user = await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', {
      coin: 'ETH',
      ...params,
    });
    await screen.findByText('Available');
    expect(screen.queryAllByRole('button', { name: /ERC20/ })).toHaveLength(params.isToUser ? 0 : 1);
    const [chain, other] = chainsOf('ETH');
    if (!chain) throw new Error('There is no chain');
    expect(other?.canWithdraw).toBe(true);
    chain.canWithdraw = false;
    // All tests share the sandbox's chains.
    onTestFinished(() => {
      chain.canWithdraw = true;
      return queries.refresh(chainCoins.key);
    });
    await queries.refresh(chainCoins.key);
    await screen.findByText(/^ETH can't be withdrawn on ERC20 at present/);
    await user.click(screen.getByRole('button', { name: /ERC20/ }));
    // Transfers to other users are free, and no network can be the wrong one.
    const sheet = await screen.findByRole('radiogroup', { name: 'Network' });
    expect(/Fee 0 ETH/.test(sheet.textContent)).toBe(params.isToUser === true);
    expect(/may be lost/.test(sheet.textContent)).toBe(params.isToUser !== true);
    act(discardSheets);
  },
);

test('uses an address on no other chain than its own, even if that was removed', async () => {
  signIn();
  const user = await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', {
    currency: 'USDT_HECO',
    targetAddress,
  });
  await screen.findByText("This coin can't be withdrawn on this network at present.");
  await user.click(screen.getByRole('button', { name: 'Choose a coin' }));
  await user.click(await screen.findByRole('button', { name: 'ETH' }));
  expect(await screen.findByRole('textbox', { name: 'Address' })).toHaveProperty('value', '');
  act(discardSheets);
});

test("stores the selected coin in the page's parameters, so that a reload keeps it", async () => {
  signIn();
  const user = await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw');
  const paramsNow = () => navigationContainerRef.getCurrentRoute()?.params;
  await waitFor(() => expect(paramsNow()).toMatchObject({ coin: 'USDT' }));
  await user.click(await screen.findByRole('button', { name: /^USDT/ }));
  await user.click(await screen.findByRole('button', { name: 'BTC' }));
  await waitFor(() => expect(paramsNow()).toMatchObject({ coin: 'BTC', currency: chainsOf('BTC')[0]?.code }));
  act(discardSheets);
});

test('shows maintenance notices below all fields', async () => {
  signIn();
  // 4: withdrawals.
  await sandbox.simulate('maintenance', { location: 4, content: 'ETH rests tonight.' });
  await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', { coin: 'ETH' });
  const notice = await screen.findByText('ETH rests tonight.');
  for (const field of screen.getAllByRole('textbox'))
    expect(field.compareDocumentPosition(notice)).toBe(Node.DOCUMENT_POSITION_FOLLOWING);
  // Above the end of the scrolling content, as the footer has no space for it while the keyboard is open.
  const fees = screen.getByText('Withdrawal fees');
  expect(notice.compareDocumentPosition(fees)).toBe(Node.DOCUMENT_POSITION_FOLLOWING);
});

test('asks to compare the address while earlier withdrawals fail to load', async () => {
  signIn();
  sandbox.faults.add({ path: '/walletApiHost/transactions/', kind: 'serverError' });
  onTestFinished(sandbox.faults.clear);
  await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', {
    coin: 'ETH',
    targetAddress,
  });
  expect(await screen.findByText(/Compare all its characters/)).toBeTruthy();
});

/** Turns on the whitelist with these addresses. */
const trustOnly = (...list: object[]) => {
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
  const user = await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', {
    coin: 'XRP',
  });
  await user.type(await screen.findByRole('textbox', { name: 'Address' }), address);
  const memo = screen.getByRole('textbox', { name: 'Memo' });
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
  await queries.refresh(chainCoins.key);
  const user = await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', {
    coin: 'XRP',
    targetAddress: 'rENYuLimZcWfLizVjd2kjDcJXYxTdhhPUQ',
    memo: '77',
  });
  expect(await screen.findByRole('textbox', { name: 'Memo' })).toHaveProperty('value', '77');
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '30');
  await user.click(await screen.findByRole('button', { name: 'Withdraw 30 XRP' }));
  const sheet = await screen.findByRole('dialog');
  expect(sheet.textContent).toContain('Memo77');
});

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
  await sandbox.simulate('wallet/state', { travel_rule: true });
  onTestFinished(async () => void (await sandbox.simulate('wallet/state', { travel_rule: false })));
  const user = await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', {
    currency: 'USDT_ERC20',
    targetAddress,
    ...params,
  });
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '900');
  await user.click(await screen.findByRole('button', { name: /900 USDT/ }));
  expect((await screen.findByRole('dialog')).textContent).toContain(text);
  act(discardSheets);
});

// The address of the wallet isn't kept in the page's URL.
test("after a reload, the page for the user's own wallet is one for any address", async () => {
  signIn();
  await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', { isFromTrelm: true });
  await screen.findByRole('textbox', { name: 'Address' });
  await waitFor(() => expect(screen.queryByText('To your wallet')).toBeNull());
});

test('hides the balance warning while the withdrawal is being sent, or unanswered', async () => {
  signIn();
  const user = await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', {
    coin: 'USDT',
  });
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '99999999');
  await screen.findByText(/^At most/);
  act(() => setBusy(withdrawalLockKey, true));
  expect(screen.queryByRole('alert')).toBeNull();
  act(() => setBusy(withdrawalLockKey, false));
  expect(screen.getByRole('alert')).toBeTruthy();
  const coin = queries.read(chainCoins)?.find((row) => row.coinName === 'USDT' && row.withdraw_enabled);
  if (!coin) throw new Error('The coin is not known');
  const unansweredWithdrawal = { coin, address: '', memo: '', amount: '99999999' };
  const resolveRequest = await simulateLostResponse(withdrawalLockKey, dedupeKeyOf(unansweredWithdrawal));
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());
  // This notice also appears after a reload, when the form is empty.
  const notice = await screen.findByRole('button', { name: /^No answer arrived\..*History$/ });
  // Another amount isn't a retry.
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '9');
  await screen.findByRole('alert');
  await act(resolveRequest);
  await waitFor(() => expect(notice.isConnected).toBe(false));
});

test('rejects an amount above the daily limit before the verification', async () => {
  // In US dollars. The message rounds it down.
  const limits = vi.spyOn(AccountService, 'getDwRemainQuotas').mockReturnValue(of({ remain: '30.129' }));
  signIn();
  refreshRemainingQuota();
  const user = await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', {
    coin: 'USDT',
  });
  const amount = await screen.findByRole('textbox', { name: 'Amount' });
  await user.type(amount, '30');
  await screen.findByText('≈ $30.00');
  await user.clear(amount);
  await user.type(amount, '31');
  const problem = await screen.findByRole('alert');
  expect(problem.textContent).toBe('At most $30.12 now.');
  limits.mockRestore();
  refreshRemainingQuota();
});

test('names the identity level that is missing, as the user can have a lower one', async () => {
  signIn(AccountRiskLevel.high);
  refreshKycData({ origin: 'test' });
  await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', { coin: 'ETH' });
  expect(await screen.findByText(/^Withdrawals need/)).toHaveProperty(
    'textContent',
    'Withdrawals need identity level 2.',
  );
});

test('after a final rejection of the required identity check, shows the reason instead of offering the check', async () => {
  await fetch(`${sandbox.origin}/accountServiceHost/user/sandbox_identity_result`, {
    method: 'POST',
    headers: { authorization: demoAccount.awsToken, 'content-type': 'application/json' },
    body: JSON.stringify({ isPassed: false }),
  });
  onTestFinished(async () => {
    await sandbox.simulate('wallet/state', { kyc_level: 1 });
    refreshKycData({ origin: 'test' });
  });
  signIn(AccountRiskLevel.high);
  refreshKycData({ origin: 'test' });
  await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', { coin: 'ETH' });
  await screen.findByText(/face and the photo/);
  expect(screen.queryByRole('button', { name: 'Verify identity' })).toBeNull();
  await screen.findByRole('button', { name: 'Contact support' });
});

test('accepts an identity that was verified since the start of the app', async () => {
  signIn(AccountRiskLevel.high);
  refreshKycData({ origin: 'test' });
  await waitFor(() => expect(kycData.read()?.kycLevel).toBe(1));
  // The user's risk requires level 2, which a reviewer grants now.
  await sandbox.simulate('wallet/state', { kyc_level: 2 });
  onTestFinished(async () => {
    await sandbox.simulate('wallet/state', { kyc_level: 1 });
    refreshKycData({ origin: 'test' });
  });
  await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', { coin: 'ETH' });
  await screen.findByRole('textbox', { name: 'Amount' });
});

test('offers to raise the limits only below the highest identity level', async () => {
  signIn();
  const user = await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', {
    coin: 'ETH',
  });
  const openLimits = async () => user.click(await screen.findByRole('button', { name: /^Left to withdraw/ }));
  await openLimits();
  await screen.findByRole('button', { name: 'Raise your limits' });
  // Without a verified identity, nothing can be withdrawn.
  expect(screen.queryByText('Identity level 0')).toBeNull();
  act(discardSheets);

  await sandbox.simulate('wallet/state', { kyc_level: 2 });
  onTestFinished(async () => {
    await sandbox.simulate('wallet/state', { kyc_level: 1 });
    refreshKycData({ origin: 'test' });
  });
  refreshKycData({ origin: 'test' });
  await openLimits();
  await screen.findByText('Identity level 2 (yours)');
  expect(screen.queryByRole('button', { name: 'Raise your limits' })).toBeNull();
  act(discardSheets);
});

test('finds the receiver of an internal transfer by UID', async () => {
  act(discardSheets);
  signIn();
  const user = await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', {
    coin: 'USDT',
    isToUser: true,
  });
  const uid = () => screen.findByRole('textbox', { name: 'UID of the receiver' });
  await user.type(await uid(), '123');
  // A partial UID isn't looked up before the field loses focus.
  expect(screen.queryByRole('alert')).toBeNull();
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '25');
  await screen.findByText('No user has this UID');
  expect(screen.queryByRole('textbox', { name: 'Address' })).toBeNull();
  await user.clear(await uid());
  // The second account of the sandbox.
  await user.type(await uid(), '20000002');
  await user.tab();
  // Screen readers announce the receiver. The focus stays on the next button, to which the Tab key moved it.
  await waitFor(() => expect(screen.getByRole('alert').textContent).toContain('UID 20000002'));
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Address book');
  await user.click(screen.getByRole('button', { name: 'Choose another receiver' }));
  expect(await uid()).toHaveProperty('value', '');
  // The field still has the focus when the button is pressed.
  await user.type(await uid(), '20000002');
  await user.click(screen.getByRole('button', { name: 'Send' }));
  const confirmation = await screen.findByRole('dialog', { name: 'Send to another user' });
  expect(confirmation.textContent).toContain('UID 20000002');
});

test('shows the reason when withdrawals become restricted while the page is open', async () => {
  signIn();
  await openPageForTests({ Home: () => 'Home', withdraw: WithdrawPage }, 'withdraw', { coin: 'ETH' });
  await screen.findByRole('textbox', { name: 'Amount' });
  await sandbox.simulate('wallet/state', { restrict_reason: 'confirm_otp' });
  act(refreshRemainingQuota);
  expect(await screen.findByText(/An authenticator was added.*withdraw before/)).toBeTruthy();
  await sandbox.simulate('wallet/state', { restrict_reason: '' });
});

test('lists active security factors, and lets the user add others', async () => {
  signInForTests(sandbox.origin, signedIn, {
    riskLevel: AccountRiskLevel.low,
    accounts: [{ account: 'a@velkor.test', account_type: AccountType.email, account_info_tag: 'master' }],
    otpState: OtpState.UNBOUND,
  });
  const AccountBindPage = () => `Binds a ${useParams('AccountBindPage')?.bindType}`;
  const pages = { Home: () => 'Home', withdraw: WithdrawPage, AccountBindPage };
  const user = await openPageForTests(pages, 'withdraw');
  await screen.findByRole('heading', { name: 'Secure your account first' });
  // Only the email address is set up.
  expect(screen.getAllByText('On')).toHaveLength(1);
  await user.click(screen.getByRole('button', { name: 'Add, Authenticator app' }));
  await screen.findByRole('dialog', { name: 'Link an authenticator' });
  act(discardSheets);
  await user.click(screen.getByRole('button', { name: 'Add, Phone number' }));
  await screen.findByText(`Binds a ${AccountType.phoneNumber}`);
});
