/*
 * Supplies the staking variant of a product page as plain data: a title function, term facts and
 * form rows taken from shared helpers, a card for the stakes, and two record lists.
 */
import type { ProductPageConfig } from '@/earn/screens/product/ProductPageConfig';
import { ProfitDays } from '@/earn/screens/records/ProfitDays';
import { Transactions } from '@/earn/screens/records/Transactions';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { StakesCard } from './StakesCard';
import { termFacts, termRows } from './termRows';

/** Page of staking products, flexible or with a term. */
export const stakingPageConfig: ProductPageConfig = {
  // Zero `lock_days` selects the title with the coin alone, while 30 selects the one that also
  // takes `days`.
  title: ({ coin, lock_days: days }, st) => {
    const name = SymbolDataProvider.getCoinDisplay(coin);
    return days > 0
      ? st('earn_staking_title_days', { coin: name, days })
      : st('earn_staking_title', { coin: name });
  },
  facts: termFacts,
  Cards: StakesCard,
  records: [
    { key: 'issue_history', title: 'fm_arbitrage_grant_interest', Records: ProfitDays },
    { key: 'redeem_history', title: 'fm_staking_staking_redeem', Records: Transactions },
  ],
  investRows: termRows,
  requiresIdentityCheck: true,
};
