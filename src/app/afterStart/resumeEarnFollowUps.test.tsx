import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { changePortfolio } from '@/earn/money/changePortfolio';
import { reinvestFollowUp } from '@/earn/money/reinvest';
import { principalOf } from '@/earn/products/holdingOf';
import { earnProduct } from '@/earn/products/productQueries';
import { doStakeBatch } from '@/earn/requests/changes';
import { StakingModuleTag } from '@/earn/terms';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { remainingOf, restartsForTests, watchNotices } from './restartsForTests';

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

const { sandbox, loseNextResponse, restartApp } = restartsForTests();

test('notifies the user after a restart if the money of a lost redemption has not been invested again', async () => {
  // The test starts at midnight UTC, around which earn products accept no transactions for a minute.
  sandbox().clock.shift(minute);
  syncServerTime(sandbox().clock.now());
  const { findNotice } = watchNotices();
  const tag = StakingModuleTag.fsArbitrageV2;
  const seen = await queries.fetch({ ...earnProduct(tag, '311'), staleTime: 0 });
  const lineOf = (id: string) => ({ product: { product_id: id, coin: 'USDT' }, amount: '150' });
  // Moves 150 USDT from part 313 of the portfolio to part 314.
  const change = { redeemedLines: [lineOf('313')], investedLines: [lineOf('314')] };
  await loseNextResponse('/stakingHost/unstake');
  void changePortfolio({ portfolioId: '311', displayedProduct: seen, ...change, onOutcome: () => {} });
  const held = async () => {
    const { composite_products: parts } = await queries.fetch({ ...earnProduct(tag, '311'), staleTime: 0 });
    return parts?.map((part) => principalOf(part).toNumber());
  };
  // Parts 312, 313 and 314: the second one was redeemed, but its money is not yet invested in the third.
  await vi.waitFor(async () => expect(await held()).toEqual([300, 0, 0]));
  // Another device invests in part 314. The amount differs, so this isn't the missing investment, and the notice must still appear.
  const other = { product_id: '314', coin: 'USDT', amount: '20', unique_id: 'another device', repeat: false };
  await firstValueFrom(doStakeBatch({ module_tag: tag, unique_id: 'another batch', orders: [other] }));
  restartApp();
  await findNotice('The money has been redeemed');
});

test('has nothing left to do after a restart, if the redeemed money was invested', async () => {
  const order = { product_id: '313', coin: 'USDT', amount: '150' };
  // As `since` is 0, earlier investments of the demo account count as the reinvestment.
  const reinvestment = { compositeId: '311', redeemed: order, next: [order], since: 0 };
  // The reply is `true` for a redemption that was found.
  const remaining = await remainingOf(reinvestFollowUp, reinvestment, { reply: true });
  expect(remaining).toBe('nothing');
});
