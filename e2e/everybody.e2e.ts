import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import type { AxeResults, RunOptions } from 'axe-core';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { demoSignIn } from '../sandbox/account/accounts';
import { setUpApp } from './openApp';
import { signIn } from './signIn';

const openApp = setUpApp();

/** The pages on which people are most of their time. */
const mostUsed = `
  home market bots trade earn AccountPageV2 MyWalletPage?coin=BTC Deposit?coin=BTC withdraw?coin=BTC
  dwHistory FutureAccountCoinTransfer TransferRecordPage AssetSwap QuickBuyCrypto AddressBookPage
  CoinMarket?pair=BTC/USDT HomeSearchPage CoinRankPage NewCoinList ToolsPage ReminderAllListPage
  FundingRatePage MarketLandscapePage?pair=BTC/USDT EditFavSymbolsRankPage BotRankPage
  CreateBotDetails?botType=grid_v5 CreateBotDetails?botType=future_grid_v4 CreateBotDetails?botType=aip
  CreateBotDetails?botType=martingale_single CreateAutoCopyBotPage FundAllTransactions
  FuturesProfitCalendar FuturesProfitAnalysis FuturesFAQPage EarnOverviewPage DualCoinFMProductList
  DualStrategyPage StructuredLendOrderPage FSABonusCouponCenterPage PayCardIntroductionMulti PayCardDetails
  PayCardTransactions PostsPage ContentPostPage NotificationCenterPage NotificationCenterSettingPage
  KolPage?kolUserId=10000001 EditProfilePage InvitedRebatePage RedPacket ShortcutsPage UserCenterPage
  customSetting LanguagePage SupportPage AppAbout NetworkDetectionPage SecurityActivation SignedDevicesPage
  VipDetailPage TrelmMain WalletAccountSwapPage
`
  .trim()
  .split(/\s+/);

/** Nothing is asked of the servers any more, apart from what the page asks for again and again. */
const followRequests = (page: Page) => {
  let open = 0;
  page.on('request', () => open++);
  page.on('requestfinished', () => open--);
  page.on('requestfailed', () => open--);
  return async () => {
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
    dispatchEvent(new PopStateEvent('popstate'));
  }, `/${address}`);

declare global {
  interface Window {
    axe: { run: (options: RunOptions) => Promise<AxeResults> };
  }
}

const faultsOf = async (page: Page) => {
  const { violations } = await page.evaluate(() =>
    window.axe.run({
      resultTypes: ['violations'],
      // It takes the lines of a button for one word.
      rules: { 'label-content-name-mismatch': { enabled: false } },
    }),
  );
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 200)}`));
};

test('the most used pages can be read, heard and used by everybody', { timeout: 300_000 }, () =>
  openApp(
    async ({ page }) => {
      const axe = await readFile(fileURLToPath(import.meta.resolve('axe-core/axe.min.js')), 'utf8');
      await signIn(page, demoSignIn);
      const settled = followRequests(page);
      await page.evaluate(axe);
      const faults: string[] = [];
      for (const address of mostUsed) {
        await goOn(page, address);
        await settled();
        for (const fault of await faultsOf(page)) faults.push(`${address}: ${fault}`);
      }
      expect(faults).toEqual([]);
    },
    { path: '/PreSignInPage' },
  ),
);
