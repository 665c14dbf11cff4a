import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import type { AxeResults, RunOptions } from 'axe-core';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn, friendSignIn } from '../sandbox/account/accounts';
import { demoUserId } from '../sandbox/core/demoAccount';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

/**
 * Addresses of the most used pages, and of those that move money. The first one, `?`, is the home page. `OWN_GRID` stands for the
 * id of a grid of the demo account.
 */
const mostUsed = `
  ? market bots trade trade/swap earn AccountPageV2 MyWalletPage?coin=BTC SpotCoinOverView?coin=BTC Deposit
  DepositInfoDisplayPage?currentCoinName=BTC withdraw?coin=BTC dwHistory TransactionExportPage AddressBookPage
  AddressAddPage FutureAccountCoinTransfer TransferRecordPage AssetSwap QuickBuyCrypto BankTransferPage AchDetail
  CoinMarket?pair=BTC/USDT HomeSearchPage CoinRankPage NewCoinList ToolsPage ReminderAllListPage
  ReminderCreatePage?pair=BTC/USDT FundingRatePage?pair=BTC/USDT MarketLandscapePage?pair=BTC/USDT
  EditFavSymbolsRankPage BotRankPage BotFeedDetail?hmOrderId=1001&hmOrderType=grid_v5
  CopyBotPage?hmOrderId=1001&hmOrderType=grid_v5 CreateBotDetails?botType=grid_v5
  CreateBotDetails?botType=future_grid_v4 CreateBotDetails?botType=aip CreateBotDetails?botType=martingale_single
  CreateAutoCopyBotPage gridProDetail?orderId=OWN_GRID&orderType=grid_v5
  GridOrderShareSettings?orderId=OWN_GRID&orderType=grid_v5 FuturesFAQPage EarnOverviewPage
  FMStakingDetailPage?productId=103 FSArbitrageV2Deposit?productId=301 DualCoinFMProductList DualStrategyPage
  StructuredLendOrderPage FSABonusCouponCenterPage PayCardIntroductionMulti PayCardCreateStepOne VipLoungeDetail
  PostsPage ContentPostPage NotificationCenterPage NotificationCenterSettingPage KolPage?kolUserId=leader1
  EditProfilePage InvitedRebatePage InvitationLinkListPage RedPacket RedPacketCreation ShortcutsPage UserCenterPage
  customSetting LanguagePage SupportPage AppAbout NetworkDetectionPage SecurityActivation ChangePasswordPage
  SignedDevicesPage VipDetailPage TrelmMain WalletAccountSwapPage WalletDepositPage
`;

/** Pages that need a futures account, which the demo account doesn't have. */
const futuresPages = 'trade/futures_perp FundAllTransactions FuturesProfitCalendar FuturesProfitAnalysis';

/** Returns a function that waits until no request is pending, for a second at most, as some pages keep polling. */
const trackRequests = (page: Page) => {
  let pending = 0;
  page.on('request', () => pending++);
  page.on('requestfinished', () => pending--);
  page.on('requestfailed', () => pending--);
  return async () => {
    for (let idleRounds = 0, rounds = 0; idleRounds < 3 && rounds < 20; rounds++) {
      await page.waitForTimeout(50);
      idleRounds = pending > 0 ? 0 : idleRounds + 1;
    }
  };
};

/** Opens an address without reloading the app. */
const openAddress = (page: Page, address: string) =>
  page.evaluate((path) => {
    history.pushState(undefined, '', path);
    dispatchEvent(new PopStateEvent('popstate'));
  }, `/${address}`);

declare global {
  interface Window {
    axe: { run: (options: RunOptions) => Promise<AxeResults> };
  }
}

const findProblems = async (page: Page) => {
  const pageError = page.getByText(/^(Page not found|This page ran into a problem)$/);
  const retryButton = page.getByRole('button', { name: 'Try again' });
  if (await pageError.or(retryButton).first().isVisible()) return ['the page or its content is missing'];
  // Some elements become focusable only with the first key press.
  await page.keyboard.press('Tab');
  const { violations } = await page.evaluate(() =>
    window.axe.run({
      resultTypes: ['violations'],
      // This rule reads the lines of a button as one word.
      rules: { 'label-content-name-mismatch': { enabled: false } },
    }),
  );
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 200)}`));
};

test.each([
  ['the most used pages', demoSignIn, mostUsed],
  ['pages of futures traders', friendSignIn, futuresPages],
])('%s load without accessibility problems', { timeout: 300_000 }, (_, account, addresses) =>
  openApp(
    async ({ page, sandbox }) => {
      const axe = await readFile(fileURLToPath(import.meta.resolve('axe-core/axe.min.js')), 'utf8');
      await signIn(page, account);
      const waitForRequests = trackRequests(page);
      await page.evaluate(axe);
      const ownBots = sandbox.exchange().holdings.of(demoUserId);
      const gridId = ownBots.find(({ kind }) => kind.type === 'grid_v5')?.id ?? 'missing';
      const problems: string[] = [];
      for (const address of addresses.replaceAll('OWN_GRID', gridId).trim().split(/\s+/)) {
        await openAddress(page, address);
        await waitForRequests();
        // React may show a page only 300 ms after its code has loaded. Until then, the window is empty.
        await page.waitForFunction(() => document.body.innerText.trim());
        await waitForRequests();
        for (const problem of await findProblems(page)) problems.push(`${address}: ${problem}`);
      }
      expect(problems).toEqual([]);
    },
    { path: '/PreSignInPage' },
  ),
);
