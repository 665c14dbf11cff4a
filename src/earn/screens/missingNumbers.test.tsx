import type { ComponentType } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { findInventedFigures } from '@/component/page/inventedFiguresForTests';
import { dualBots } from '@/earn/dual/dualForTests';
import { strategies } from '@/earn/dual/strategies/strategies';
import { noon } from '@/earn/sandboxAtNoonForTests';
import { useQuery } from '@/network/query/useQuery';
import { DualBotDetail } from './dual/bot/DualBotDetail';
import { DaulOrderListPage } from './dual/orders/DaulOrderListPage';
import StructuredLendOrderPage from './lending/StructuredLendOrderPage';
import EarnOverviewPage from './overview/EarnOverviewPage';
import EarnProductPage from './product/EarnProductPage';
import { FMArbitragePage } from './tab/FMArbitragePage';
import { FMStakingPage } from './tab/FMStakingPage';
import { FSArbitrageV2 } from './tab/FSArbitrageV2';

exchangeForTests({ startTime: noon });
beforeEach(() =>
  dispatch(AccountAction.signIn, {
    userId: '10000001',
    isInitialized: true,
    apiKey: { exchange: '', key_id: '', alias: '' },
  }),
);

interface View {
  Page: ComponentType;
  /** Route that selects the kind of product. */
  name?: 'FMDetailPage' | 'FSArbitrageV2Deposit' | 'FMStakingDetailPage';
  /** Id of a product in the sandbox. */
  productId?: string;
  /** Matches the URLs of responses in which each number is left out once. They contain a host's name, such as "FM_HOST". */
  from: RegExp;
}

/** Requests for a product and the user's balance in it. Excludes its profit history, which has both daily totals and records. */
const owned = /staking\w*\/(product|balance|user_quota|profit_unclaimed|bonus)/;

/**
 * Numbers that can be missing without a "--" on the page. `unclaimed_profit` and `bonus_rate` default to 0. A portfolio shows its
 * own rate if the `invested_amount` of one of its products is missing.
 */
const optional = /\.(unclaimed_profit|bonus_rate|invested_amount)$/;

const Bot = () => {
  const { data: bots = [] } = useQuery(dualBots);
  const bot = bots.find(({ sub_order_type }) => strategies[sub_order_type].isCycle);
  return bot && <DualBotDetail id={bot.hm_order_id} />;
};

const views: Record<string, View> = {
  savings: { Page: FMArbitragePage, from: /staking.*\/(products|balance)/ },
  'arbitrage products': { Page: FSArbitrageV2, from: /staking.*\/(products|balance)/ },
  staking: { Page: FMStakingPage, from: /staking.*\/(products|balance)/ },
  'a portfolio': { Page: EarnProductPage, name: 'FSArbitrageV2Deposit', productId: '321', from: owned },
  'a product': { Page: EarnProductPage, productId: '201', from: owned },
  'a dual bot': { Page: Bot, from: /FM_HOST\/(structured|dual)/ },
  'running dual investments and bots': {
    Page: () => <DaulOrderListPage isOver={false} />,
    from: /FM_HOST\/structured/,
  },
  'ended dual investments and bots': {
    Page: () => <DaulOrderListPage isOver />,
    from: /FM_HOST\/structured/,
  },
  loans: { Page: StructuredLendOrderPage, from: /structured_lend/ },
  'the overview': { Page: EarnOverviewPage, from: /FMHost|statistical/ },
};

test.each(Object.entries(views))(
  '%s: shows no invented numbers for values that the server omits',
  async (_, view) => {
    const { Page, name = 'FMDetailPage', productId, from } = view;
    const openView = () => openPageForTests({ Home: () => 'Home', [name]: Page }, name, { productId });
    // Longer lists are cut to 3 entries, to save time.
    expect(await findInventedFigures(openView, { from, maxEntries: 3, optional })).toEqual([]);
  },
  300_000,
);
