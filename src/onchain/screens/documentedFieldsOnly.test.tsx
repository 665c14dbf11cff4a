/*
 * Checks that the wallet still works if the server's responses contain only documented fields. A
 * simulated exchange answers the requests, and its mode is set before each test. Two tests go
 * through whole operations on the pages, a swap and a transfer with a later speed-up, and then
 * read the history through the service to see how the transaction was understood. The others call
 * the service directly, to check the addresses it fills in and the responses that are plain texts.
 */
import { act, cleanup, screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom, map, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { minute } from '@/network/clock/spans';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { ETH_ADDRESS, WALLET_FIXED_TOKEN_LIST } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { TwitterService } from '@/onchain/service/TwitterService';
import WalletHistoryDetailPage from './history/WalletHistoryDetailPage';
import WalletWithdrawPage from './send/WalletWithdrawPage';
import WalletAccountSwapPage from './swap/WalletAccountSwapPage';

// With `noAssumedFields`, the server sends only the documented fields: no addresses that the request contained, and a single gas
// price.

const { simulate } = exchangeForTests();
beforeEach(async () => {
  // Transactions need no verification codes.
  await simulate('verification', { steps: [] });
  await simulate('responses', { kind: 'noAssumedFields' });
});
// Closing sheets updates mounted components, so it runs within `act`, which lets React finish
// these updates before the next test.
afterEach(() => act(discardSheets));

const pages = { Home: () => 'Home', WalletAccountSwapPage, WalletHistoryDetailPage, WalletWithdrawPage };
/** The fixed tokens are ETH and USDT. */
const usdt = WALLET_FIXED_TOKEN_LIST[1] ?? '';

/** Adds the received amount to quotes, as its field name isn't documented. */
const addReceivedAmount = () => {
  // Bound before the spy takes its place, so that the mock can pass requests on to the simulated
  // exchange. Calling `Network.post` within the mock would call the mock itself without end.
  const post = Network.post.bind(Network);
  vi.spyOn(Network, 'post').mockImplementation(
    (options) =>
      post(options).pipe(
        map((response) =>
          options.url.endsWith('/swap_route') && isRecord(response)
            ? // 0.001 ETH.
              { ...response, out_amount: '1000000000000000' }
            : response,
        ),
      ) as never,
  );
};

/** Button of the sheet. The page below has one with the same label. */
const findConfirmation = (name: string) =>
  waitFor(() => {
    // The last dialog is the one opened most recently. While there is none, `getAllByRole` throws
    // and `waitFor` tries again, so the fallback to the body merely satisfies the type of `at`.
    const sheet = screen.getAllByRole('dialog').at(-1);
    return within(sheet ?? document.body).getByRole('button', { name });
  });

test('approves and swaps a token, and recognizes the sent transaction', async () => {
  addReceivedAmount();
  // Pays with USDT because an ERC-20 token has to be approved before a contract may spend it,
  // which ETH itself doesn't need. The test thus covers two transactions in a row: the approval
  // and the swap.
  const user = await openPageForTests(
    { Home: () => 'Home', WalletAccountSwapPage },
    'WalletAccountSwapPage',
    {
      in_token: usdt,
      out_token: ETH_ADDRESS,
    },
  );
  await user.type(await screen.findByRole('textbox', { name: 'Amount to pay' }), '20');
  // The button appears before it can be used, and a click on a disabled button would do nothing,
  // so the test waits until it is enabled.
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Allow USDT' })).toHaveProperty('disabled', false),
  );
  await user.click(screen.getByRole('button', { name: 'Allow USDT' }));
  await user.click(await findConfirmation('Allow USDT'));
  await screen.findByText(/^Nothing is swapped yet/);
  // Removes the sheet about the approval, so that the page's own button is used next and
  // `findConfirmation` later finds the new sheet.
  act(discardSheets);
  // Confirms the approval.
  await simulate('clock', { shift: minute });
  // The page has to notice the confirmed approval by itself before it offers the swap, hence the
  // longer timeout here and for the whole test.
  await user.click(await screen.findByRole('button', { name: 'Swap 20 USDT for ETH' }, { timeout: 10_000 }));
  await user.click(await findConfirmation('Swap'));
  await screen.findByText(/^Swapping/);
  const { rows } = await firstValueFrom(WalletAccountService.getAssetHistoryList().queryFn());
  // The amount is expected in whole tokens: "20", not the 20000000 smallest units that 20 USDT
  // have with 6 decimals. Fields that aren't named here are ignored by the comparison.
  expect(rows[0]?.swap).toMatchObject({
    in_token: { token_address: usdt, decimals: 6 },
    out_token: { token_address: ETH_ADDRESS },
    in_amount: '20',
  });
}, 30_000);

test('sends a token, and speeds up a pending transaction', async () => {
  // The page takes a complete balance record as its parameter, not just an address, so the test
  // first loads the balances and picks USDT from them.
  const { rows } = await firstValueFrom(WalletAccountService.getAssetBalanceList().queryFn());
  const currentCoin = rows.find(({ token_address }) => token_address === usdt);
  const user = await openPageForTests(pages, 'WalletWithdrawPage', { currentCoin });
  // Repeating "a1" 20 times gives the 40 hexadecimal digits of a well-formed address.
  await user.type(await screen.findByRole('textbox', { name: 'Address' }), `0x${'a1'.repeat(20)}`);
  await user.type(screen.getByRole('textbox', { name: 'Amount' }), '12.5');
  // A function, so that each use looks the button up again in the current document.
  const send = () => screen.getByRole('button', { name: 'Send' });
  await waitFor(() => expect(send()).toHaveProperty('disabled', false));
  await user.click(send());
  // The demo wallet already has a pending transaction, of which the page warns.
  await user.click(await screen.findByRole('button', { name: 'Send all the same' }));
  await user.click(await findConfirmation('Send'));
  await screen.findByText(/^On its way/);
  const [latest, ...earlier] = (await firstValueFrom(WalletAccountService.getAssetHistoryList().queryFn()))
    .rows;
  // The history starts with the newest transaction, so `latest` is the transfer just sent.
  // Splitting it off also matters below, where the search for a pending one has to find that of
  // the demo wallet and not this one.
  expect(latest?.transfer_out).toMatchObject({ token: { token_address: usdt }, amount: '12.5' });

  act(discardSheets);
  // Unmounts the first page before the second is opened. Otherwise both would be in the document,
  // and queries could match elements of the wrong one.
  cleanup();
  const pendingTransaction = earlier.find(({ status }) => status === 'pending');
  await openPageForTests(pages, 'WalletHistoryDetailPage', { tx_id: pendingTransaction?.tx_id });
  await user.click(await screen.findByRole('button', { name: 'Speed up' }));
  // "Continue" is disabled at first, so the test waits until the page accepts it.
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Continue' })).toHaveProperty('disabled', false),
  );
  await user.click(screen.getByRole('button', { name: 'Continue' }));
  await user.click(await findConfirmation('Speed up'));
  await screen.findByText(/^Sent with the higher fee/);
}, 30_000);

test('adds addresses from the request to the response', async () => {
  const load = firstValueFrom;
  // The demo account already follows some wallets.
  const [first, ...others] = await load(WalletAccountService.getUserFollowList().queryFn());
  const followedAddress = first?.wallet_address ?? '';
  // Also fails if the account follows nobody: `first` is then undefined, and its missing address
  // can't match the pattern.
  expect([first, ...others].every((wallet) => /^0x\w{40}$/.test(wallet?.wallet_address ?? ''))).toBe(true);
  const token = await load(WalletAccountService.getTokenBasicInfo(usdt).queryFn());
  const wallet = await load(WalletAccountService.getWalletUserInfo(followedAddress).queryFn());
  const traderDetail = await load(
    WalletAccountService.getDegenOperationDetail(followedAddress, usdt).queryFn(),
  );
  const prices = await load(WalletAccountService.getAssetPriceList([usdt, ETH_ADDRESS]).queryFn());
  // The prices are expected in the order of the request, USDT before ETH, so each one has to be
  // paired with the right address.
  expect([token, traderDetail.holding.token, ...prices].map(({ token_address }) => token_address)).toEqual([
    usdt,
    usdt,
    usdt,
    ETH_ADDRESS,
  ]);
  expect([wallet, traderDetail.maker_info].map(({ wallet_address }) => wallet_address)).toEqual([
    followedAddress,
    followedAddress,
  ]);
});

test('accepts a slippage and a URL as plain texts', async () => {
  // Answers the slippage request with a bare number as text, and other GET requests with a URL.
  // Neither is an object with fields.
  vi.spyOn(Network, 'get').mockImplementation(
    ({ url }) =>
      of(url.endsWith('/recommend_slippage') ? '0.5' : 'https://x.test/ask?oauth_token=asked') as never,
  );
  expect(await firstValueFrom(WalletAccountService.getRecommendSlippage(usdt).queryFn())).toBe('0.5');
  // The token is read from the query of the URL: "oauth_token=asked" gives "asked".
  expect(await firstValueFrom(TwitterService.getTwitterAuth().queryFn())).toMatchObject({
    oauth_token: 'asked',
  });
});
