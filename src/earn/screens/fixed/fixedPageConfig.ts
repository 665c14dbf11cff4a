import type { ProductPageConfig } from '@/earn/screens/product/ProductPageConfig';
import { ProfitDays } from '@/earn/screens/records/ProfitDays';
import { Transactions } from '@/earn/screens/records/Transactions';
import { stakingPageConfig } from '@/earn/screens/staking/stakingPageConfig';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

/** Page of fixed deposits, which are lent for a term. Apart from title and history it equals that of staking. */
export const fixedPageConfig: ProductPageConfig = {
  ...stakingPageConfig,
  title: ({ coin, lock_days: days }, st) => {
    const name = SymbolDataProvider.getCoinDisplay(coin);
    return days > 0 ? st('arbitrage_fixed_deposit_mark', { coin: name, days }) : name;
  },
  records: [
    { key: 'issue_history', title: 'fm_arbitrage_grant_interest', Records: ProfitDays },
    { key: 'redeem_history', title: 'fixed_deposit_invest_redeem', Records: Transactions },
  ],
};
