// Simulates the earn products in a user's wallet.

import type { Ledger } from '../../exchange/ledger';
import { formatMoney, type Money } from '../../exchange/money';
import { type Line, productOf } from './products';

/** Types of earn products in balance lists. */
const walletNames: Record<Line, string> = {
  staking: 'staking',
  fmFlexible: 'flexible_deposit',
  fsArbitrageV2: 'fsa',
  bitfinexFixedTrade: 'bitfinex_certificate',
};

/**
 * A user's earn products: `row` for balance lists, `held` for their valuation. `gain` is the unrealized profit of futures
 * positions, so it is 0 here.
 */
export const earnRowsOf = (ledger: Ledger, userId: string) => {
  const totalsByProduct = new Map<string, { invested: Money; profit: Money }>();
  for (const { ledgerAccount, amount } of ledger.holdingsOf(userId)) {
    // Accounts are named "USER/earn/PRODUCT", and those of its earnings end in "/profit" or "/bonus".
    const [, kind, id = '', part] = ledgerAccount.split('/');
    if (kind !== 'earn') continue;
    const totals = totalsByProduct.get(id) ?? { invested: 0n, profit: 0n };
    totalsByProduct.set(id, totals);
    totals[part === 'profit' || part === 'bonus' ? 'profit' : 'invested'] += amount;
  }
  return [...totalsByProduct].map(([id, { invested, profit }]) => {
    const product = productOf(id);
    const row = {
      hm_order_id: id,
      hm_order_type: walletNames[product.line],
      investment_token: product.coin,
      investment_amount: formatMoney(invested),
      profit: formatMoney(profit),
    };
    return { row, held: { coin: product.coin, amount: invested + profit, gain: 0n } };
  });
};
