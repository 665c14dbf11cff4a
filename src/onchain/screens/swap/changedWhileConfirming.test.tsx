/*
 * Checks that a swap confirmed at an outdated price can't bring less than the minimum shown in the
 * confirmation. Each starter leads through one way of swapping, up to the open confirmation. The
 * test then reads the promised minimum, moves the price in the sandbox, and only then confirms.
 * Whether a swap was sent is judged by the message and by the transaction history.
 */
import { screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, onTestFinished, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { toToken, WALLET_FIXED_TOKEN_LIST } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { QuickSwapFooter } from './QuickSwapFooter';
import WalletAccountSwapPage from './WalletAccountSwapPage';

let sandbox: Sandbox;
// The sandbox has to run before signing in, which needs its origin.
beforeEach(async () => {
  sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  // Swaps are sent without a verification code.
  await sandbox.simulate('verification', { steps: [] });
});
afterEach(discardSheets);

const usdt = toToken({ token_address: WALLET_FIXED_TOKEN_LIST[1], symbol: 'USDT', decimals: 6 });
const Token = () => <QuickSwapFooter token={usdt} />;
const pages = { Home: () => 'Home', WalletAccountSwapPage, Token };

/** Ways to swap ETH for USDT. */
const swapStarters = {
  'a swap on its page': async () => {
    const user = await openPageForTests(pages, 'WalletAccountSwapPage');
    // Typed without the leading zero, while the button's name has it. Waiting for that name also
    // ensures that the amount has reached the button.
    await user.type(await screen.findByRole('textbox', { name: 'Amount to pay' }), '.05');
    await user.click(await screen.findByRole('button', { name: /^Swap 0.05 ETH/ }));
    return user;
  },
  'a swap with one tap': async () => {
    const user = await openPageForTests(pages, 'Token');
    // The button names the payment: it buys the page's token, USDT, for this amount of ETH.
    await user.click(await screen.findByRole('button', { name: /^Buy .* ETH$/ }));
    return user;
  },
};
/**
 * Calls the query function directly instead of reading a cached result, so each call asks for the
 * current history. Rows without a swap are dropped, as an empty array adds nothing in `flatMap`.
 */
const swaps = async () => {
  const { rows } = await firstValueFrom(WalletAccountService.getAssetHistoryList().queryFn());
  return rows.flatMap(({ swap }) => swap ?? []);
};

// The drop has to be larger than the slippage limit, or the swap would still bring the minimum. If
// 100 USDT are displayed, a factor of 0.95 leaves about 95, and 1.05 brings about 105.
test.each<[keyof typeof swapStarters, factor: number, isSent: boolean]>([
  ['a swap on its page', 0.95, false],
  ['a swap on its page', 1.05, true],
  ['a swap with one tap', 0.95, false],
  ['a swap with one tap', 1.05, true],
])(
  '%s: at %d of the displayed price, is sent only if it brings the confirmed minimum',
  async (starter, factor, isSent) => {
    const swapsBefore = await swaps();
    const user = await swapStarters[starter]();
    // A string matches the complete name, so this finds the button of the confirmation and not the
    // one on the page, whose name goes on with the amount. The minimum must be read before the
    // price changes, as it is what the user agrees to.
    const confirm = await screen.findByRole('button', { name: 'Swap' });
    // The text has no space before the amount, as the label is a separate element.
    const minReceived = Number(/at least([\d.]+) USDT/.exec(screen.getByRole('dialog').textContent)?.[1]);
    await sandbox.simulate('price', { coin: 'ETH', factor });
    // The new price applies from the next second on.
    await sandbox.simulate('clock', { shift: 5000 });
    await user.click(confirm);
    await screen.findByText(isSent ? /^Swapping/ : /network would refuse/);
    // Read after the message has appeared, when the outcome is known. With 3 swaps before and 4
    // now, the slice has the first one. With none sent, it is empty, and only the length is
    // checked.
    const swapsAfter = await swaps();
    // The latest swaps come first.
    const newSwaps = swapsAfter.slice(0, swapsAfter.length - swapsBefore.length);
    expect(newSwaps).toHaveLength(Number(isSent));
    for (const { out_amount } of newSwaps) expect(Number(out_amount)).toBeGreaterThanOrEqual(minReceived);
  },
);
