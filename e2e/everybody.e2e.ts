/*
 * Walks through a long list of pages and lets axe-core look for barriers, such as controls without
 * a name for screen readers. The app is loaded and signed in once, then moved from address to
 * address without a reload, because a reload would discard the axe script that was put into the
 * page. On each page, the test waits for requests to calm down before it checks. Faults are
 * gathered over the whole walk, so that one failing run names all the pages concerned.
 */
import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import type { AxeResults, RunOptions } from 'axe-core';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn, friendSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

/** Where people are most of their time, and what moves their money; the first is the home page. */
const mostUsed = `
  ? market bots trade trade/swap earn AccountPageV2 MyWalletPage?coin=BTC SpotCoinOverView?coin=BTC Deposit
  DepositInfoDisplayPage?currentCoinName=BTC withdraw?coin=BTC dwHistory TransactionExportPage AddressBookPage
  AddressAddPage FutureAccountCoinTransfer TransferRecordPage AssetSwap QuickBuyCrypto BankTransferPage AchDetail
  CoinMarket?pair=BTC/USDT HomeSearchPage CoinRankPage NewCoinList ToolsPage ReminderAllListPage
  ReminderCreatePage?pair=BTC/USDT FundingRatePage?pair=BTC/USDT MarketLandscapePage?pair=BTC/USDT
  EditFavSymbolsRankPage BotRankPage BotFeedDetail?hmOrderId=1001&hmOrderType=grid_v5
  CopyBotPage?hmOrderId=1001&hmOrderType=grid_v5 CreateBotDetails?botType=grid_v5
  CreateBotDetails?botType=future_grid_v4 CreateBotDetails?botType=aip CreateBotDetails?botType=martingale_single
  CreateAutoCopyBotPage gridProDetail?orderId=1286&orderType=grid_v5
  GridOrderShareSettings?orderId=1286&orderType=grid_v5 FuturesFAQPage EarnOverviewPage
  FMStakingDetailPage?productId=103 FSArbitrageV2Deposit?productId=301 DualCoinFMProductList DualStrategyPage
  StructuredLendOrderPage FSABonusCouponCenterPage PayCardIntroductionMulti PayCardCreateStepOne VipLoungeDetail
  PostsPage ContentPostPage NotificationCenterPage NotificationCenterSettingPage KolPage?kolUserId=leader1
  EditProfilePage InvitedRebatePage InvitationLinkListPage RedPacket RedPacketCreation ShortcutsPage UserCenterPage
  customSetting LanguagePage SupportPage AppAbout NetworkDetectionPage SecurityActivation ChangePasswordPage
  SignedDevicesPage VipDetailPage TrelmMain WalletAccountSwapPage WalletDepositPage
`;

/** What only those have who trade futures. */
const ofTraders = 'trade/futures_perp FundAllTransactions FuturesProfitCalendar FuturesProfitAnalysis';

/** Nothing is asked of the servers any more, apart from what the page asks for again and again. */
const followRequests = (page: Page) => {
  // Counts requests that have started but neither finished nor failed. The listeners have to be
  // attached before the pages to be watched are opened.
  let open = 0;
  page.on('request', () => open++);
  page.on('requestfinished', () => open--);
  page.on('requestfailed', () => open--);
  return async () => {
    // Needs three looks in a row without an open request, 50 ms apart, as one answer often leads
    // to the next request. With looks at 0, 2, 0, 0, 0 open requests, it ends after the fifth.
    // After 20 looks, about a second, it gives up waiting, so that a page which keeps asking can't
    // hold up the test.
    for (let quiet = 0, tries = 0; quiet < 3 && tries < 20; tries++) {
      await page.waitForTimeout(50);
      quiet = open > 0 ? 0 : quiet + 1;
    }
  };
};

/** Goes on to an address without loading the app anew. */
const goOn = (page: Page, address: string) =>
  page.evaluate((path) => {
    history.pushState(undefined, '', path);
    // `pushState` changes the address without firing `popstate`, so the event is sent by hand to
    // let the app's router notice.
    dispatchEvent(new PopStateEvent('popstate'));
  }, `/${address}`);

/**
 * Tells TypeScript about the global that the axe script creates when it is evaluated in the page.
 */
declare global {
  interface Window {
    axe: { run: (options: RunOptions) => Promise<AxeResults> };
  }
}

/**
 * Returns one line per fault, or an empty list. The page must have settled before, because
 * `isVisible` looks once and doesn't wait.
 */
const faultsOf = async (page: Page) => {
  const noPage = page.getByText(/^(Page not found|This page ran into a problem)$/);
  const noAnswer = page.getByRole('button', { name: 'Try again' });
  // An error message could pass the axe check without a fault, so it is reported here and the
  // check is skipped.
  if (await noPage.or(noAnswer).first().isVisible()) return ['what it is meant to show is missing'];
  // Some things become stops with the first press.
  await page.keyboard.press('Tab');
  const { violations } = await page.evaluate(() =>
    window.axe.run({
      resultTypes: ['violations'],
      // It takes the lines of a button for one word.
      rules: { 'label-content-name-mismatch': { enabled: false } },
    }),
  );
  // One rule can be broken by several elements. Each gets its own line with the start of its HTML,
  // to be found again.
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 200)}`));
};

test.each([
  ['the most used pages', demoSignIn, mostUsed],
  ["traders' pages", friendSignIn, ofTraders],
])('%s can be read, heard and used by everybody', { timeout: 300_000 }, (_, who, addresses) =>
  openApp(
    async ({ page }) => {
      // The script is read from the installed package as text, so that it can be evaluated inside
      // the browser.
      const axe = await readFile(fileURLToPath(import.meta.resolve('axe-core/axe.min.js')), 'utf8');
      await signIn(page, who);
      const settled = followRequests(page);
      await page.evaluate(axe);
      const faults: string[] = [];
      // Trimming prevents an empty first entry. The lone "?" at the start of the list becomes the
      // address "/?", the home page with an empty query.
      for (const address of addresses.trim().split(/\s+/)) {
        await goOn(page, address);
        await settled();
        for (const fault of await faultsOf(page)) faults.push(`${address}: ${fault}`);
      }
      // Comparing with an empty list, rather than its length with 0, prints the faults when the
      // test fails.
      expect(faults).toEqual([]);
    },
    { path: '/PreSignInPage' },
  ),
);
