/*
 * Runs the pages on which a user enters an address against a local sandbox server, and checks the
 * message shown for each address of a shared list. Further tests scan payment codes: one kind must
 * fill in the recipient, the other must be refused because it belongs to another network. All
 * tests share one sandbox and one signed-in account, set up before the first of them.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { AccountType } from '@/account/client/AccountType';
import { OtpState } from '@/account/client/OtpState';
import { AccountRiskLevel } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { $st } from '@/base/texts/translate';
import { toBalance } from '@/onchain/records/ownWallet';
import WalletWithdrawPage from '@/onchain/screens/send/WalletWithdrawPage';
import { addresses, type ExpectedProblem } from '@/wallet/address/addressesForTests';
import AddressAddPage from '@/wallet/screens/addressBook/AddressAddPage';
import WithdrawPage from '@/wallet/screens/withdrawal/WithdrawPage';
import { demoAccount } from '../../sandbox/core/demoAccount';
import { signedIn } from '../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox';
import { chainCoinOf } from '../../sandbox/wallet/chainCoins';

let sandbox: Sandbox;
beforeAll(async () => {
  // Must precede the pages, so that any socket they open through the global is one of `ws`.
  vi.stubGlobal('WebSocket', WebSocket);
  sandbox = await startSandbox();
  // Withdrawals require an identity.
  await fetch(`${sandbox.origin}/accountServiceHost/user/save_kyc_info_v2`, {
    method: 'POST',
    headers: { authorization: demoAccount.awsToken, 'content-type': 'application/json' },
    body: JSON.stringify({ country: 'DEU' }),
  });
  signInForTests(sandbox.origin, signedIn, {
    riskLevel: AccountRiskLevel.low,
    accounts: [{ account: 'a@velkor.test', account_type: AccountType.email, account_info_tag: 'master' }],
    otpState: OtpState.BOUND,
  });
});
afterAll(async () => {
  vi.unstubAllGlobals();
  await sandbox.close();
});

/** Content of the scanned code. `RQScanner` replaces the camera. */
let code = '';
/**
 * Reads `code` only when its button is pressed, so a test has to set the variable before that.
 */
const RQScanner = () => {
  const { onResult } = useParams('RQScanner') ?? {};
  const read = () => {
    // Goes back first, so that the page with the field is in front again when it receives the
    // result. `onResult` was taken from the params at render and remains usable.
    goBack();
    onResult?.(code);
  };
  return <button onClick={read}>Read</button>;
};
const pages = { Home: () => 'Home', withdraw: WithdrawPage, AddressAddPage, WalletWithdrawPage, RQScanner };

const field = () => screen.getByRole('textbox', { name: 'Address' });
/**
 * Replaces the whole value at once, so addresses can be tried one after another without clearing
 * the field, and then leaves the field.
 */
const enter = (value: string) => {
  fireEvent.change(field(), { target: { value } });
  fireEvent.blur(field());
};

/** Returns a function that translates an expected error. Only `withdraw_address_wrong` has placeholders. */
const createMessageOf = (currency: string) => {
  // A currency that the sandbox doesn't know yields empty names instead of an exception.
  const { coin = '', chain } = chainCoinOf(currency) ?? {};
  return (wrong: ExpectedProblem) =>
    wrong === 'withdraw_address_wrong' ? $st(wrong, { coin, network: chain?.name ?? '' }) : $st(wrong);
};
const contract = chainCoinOf('USDT_ERC20')?.contract;
/** The coin that `WalletWithdrawPage` sends. The other pages get their coin from `coin` and `currency`. */
const currentCoin = toBalance({ token_address: contract, symbol: 'USDT', decimals: 6, balance: '5' });

/**
 * Gives two rows for each currency in the list and one for the on-chain wallet, which is tested
 * with USDT alone.
 */
const places: [page: string, currency: string][] = [
  ...Object.keys(addresses).flatMap((currency): [string, string][] => [
    ['withdraw', currency],
    ['AddressAddPage', currency],
  ]),
  ['WalletWithdrawPage', 'USDT_ERC20'],
];
test.each(places)('%s shows what is wrong with an address for %s', async (page, currency) => {
  const messageOf = createMessageOf(currency);
  await openPageForTests(pages, page, { coin: chainCoinOf(currency)?.coin, currency, currentCoin });
  // The page appears asynchronously, and `field` throws if there is no such textbox yet.
  await screen.findByRole('textbox', { name: 'Address' });
  for (const [address, wrong] of addresses[currency] ?? []) {
    enter(address);
    // Includes the address, so that a failure shows which one is wrong.
    const getResult = () => [address, screen.queryByRole('alert')?.textContent];
    // Without an alert, `getResult` has undefined in second place, which is what an address
    // without an expected problem has to match. Waiting gives the page time to replace the alert
    // of the previous address.
    await waitFor(() => expect(getResult()).toEqual([address, wrong && messageOf(wrong)]));
  }
});

test.each([
  ['withdraw', { coin: 'USDT', currency: 'USDT_ERC20' }],
  ['AddressAddPage', { coin: 'USDT', currency: 'USDT_ERC20' }],
  ['WalletWithdrawPage', { currentCoin }],
])('%s reads the recipient from a scanned code, not the contract', async (page, params) => {
  // The first address of the list is valid.
  const [[friend] = ['']] = addresses.USDT_ERC20 ?? [];
  code = `ethereum:${contract}@1/transfer?address=${friend}&uint256=1000000`;
  const user = await openPageForTests(pages, page, params);
  await user.click(await screen.findByRole('button', { name: 'Scan a code' }));
  await user.click(await screen.findByRole('button', { name: 'Read' }));
  // Waits for the value first. Before the code is read there is no alert either, so the next check
  // would prove nothing on its own.
  await waitFor(() => expect(field()).toHaveProperty('value', friend));
  expect(screen.queryByRole('alert')).toBeNull();
});

// "@56" names another network, BEP20.
test.each([
  ['withdraw', 'ethereum:0xfB6916095ca1df60bB79Ce92cE3Ea74c37c5d359@56', 'USDT_ERC20', 'ERC20'],
  ['WalletWithdrawPage', 'ethereum:0xfB6916095ca1df60bB79Ce92cE3Ea74c37c5d359@56', 'USDT_ERC20', 'ERC20'],
  // The address itself would be valid for Bitcoin, too.
  ['withdraw', 'litecoin:3J98t1WpEZ73CNmQviecrnyiWrnqRhWNLy', 'BTC_BTC', 'BTC'],
])('%s rejects the code %s for another network', async (page, scanned, currency, network) => {
  code = scanned;
  // Both kinds of page get the same params, and each uses those that it knows.
  const user = await openPageForTests(pages, page, {
    coin: chainCoinOf(currency)?.coin,
    currency,
    currentCoin,
  });
  await user.click(await screen.findByRole('button', { name: 'Scan a code' }));
  await user.click(await screen.findByRole('button', { name: 'Read' }));
  // Naming the network the page expects, not the one in the code, is part of what is tested.
  await screen.findByText(`This code is for another network than ${network}`);
  // A refused code must leave the field empty, so that its address can't be used by accident.
  expect(field()).toHaveProperty('value', '');
});
