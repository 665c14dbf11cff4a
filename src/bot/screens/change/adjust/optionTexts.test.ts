import { expect, test } from 'vitest';
import type { AdjustCheckInfo } from '@/bot/change/adjust/adjustRequest';
import { getAdjustParamsOptions } from '@/bot/change/adjust/rangeOptions';
import { num, botOf } from '@/bot/futuresGrid/gridsForTests';
import { AdjustParamsCheckReason } from '@/bot/futuresGrid/terms';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { meaningOfOption } from './optionTexts';

test("excludes the leader's share from a reinvested profit", () => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const bot = botOf({ share_ratio: '0.1' });
  const grid = { ...bot.exchangeGridV4FuturesOrder, totalProfit: 50 };
  const { optionInfos } = getAdjustParamsOptions({
    bot: { ...bot, copyFrom: '2', copyType: 'copy_trade', exchangeGridV4FuturesOrder: grid },
    checkInfo: { check_result: true },
    balance: '0',
  });
  // The options are to leave the profit out, or to reinvest it. 100 is the current investment.
  const texts = optionInfos.map((option) => meaningOfOption(option, 100, 'USDT', num));
  // Ids of the texts, which aren't loaded in this test. The second one mentions the leader's share.
  expect(texts).toEqual([
    'grid_futures_adjust_params_confirm_subTitle1',
    'grid_futures_adjust_params_confirm_subTitle3',
  ]);
  // The leader receives 10% of the profit of 50.
  expect(optionInfos[1]).toMatchObject({ totalProfit: '50', leaderProfitShare: '5' });
});

test("doesn't say that the investment stays if funds are added", () => {
  setDependenciesForTests('http://127.0.0.1:9');
  const meaningOf = (checkInfo: AdjustCheckInfo) =>
    getAdjustParamsOptions({
      bot: botOf({}),
      checkInfo,
      balance: '1000',
      noResetInvestment: true,
    }).optionInfos.map((option) => meaningOfOption(option, 100, 'USDT', num));
  expect(meaningOf({ check_result: true })).toEqual(['grid_futures_adjust_params_confirm_subTitle1']);
  const reason = AdjustParamsCheckReason.LESS_THAN_MIN_INVESTMENT;
  expect(meaningOf({ check_result: false, reason, min_investment: '20' })).toEqual([undefined]);
});
