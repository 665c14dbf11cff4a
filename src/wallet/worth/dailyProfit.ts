import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { BalancesStat } from '@/wallet/balances/AssetAPILib';
import { type FullBalanceSnapshot, spotGroups } from '@/wallet/balances/balanceRecords';
import { dollarsPerUSDT } from './accountCurrency';

/** Current values of all accounts, and of the spot account. Balances have them in USDT, statistics of the day in US dollars. */
export const valuesInDollars = ({ total_in_usdt: total, prices, bot_account }: FullBalanceSnapshot) => {
  if (total === undefined) return undefined;
  const inDollars = (value: Numeric) => new SafeDecimal(value).times(dollarsPerUSDT(prices)).toFixed();
  // Despite its name, `bot_account` has all accounts except futures, also the spot account.
  const spotValues = (bot_account?.detail ?? [])
    .filter(({ type }) => spotGroups.includes(type))
    .map(({ total_in_usdt }) => orNaN(total_in_usdt));
  return {
    total: inDollars(total),
    spot: spotValues.length ? inDollars(SafeDecimal.sum(...spotValues)) : 'NaN',
  };
};

/**
 * Profit since the start of the day in US dollars. Deposits and withdrawals don't count. `ratio` is its fraction of the value at
 * the day's start.
 */
export const dailyProfitOf = (
  { total, spot }: { total: Numeric; spot: Numeric },
  { today_deposit_withdraw: transfers, today_init_balances: start }: BalancesStat,
) => {
  const startValue = new SafeDecimal(start.total_in_usd);
  const profit = new SafeDecimal(total)
    .minus(startValue)
    .minus(transfers.deposit_in_usd)
    .plus(transfers.withdraw_in_usd);
  // Without the initial total or the deposits, the result would be wrong.
  if (profit.isNaN()) return undefined;
  // Value outside of the spot account, such as in bots. The server calls it "finance".
  const valueElsewhere = new SafeDecimal(total).minus(spot);
  // Money moved there today, less what was taken out. It is no profit.
  const netTransfersElsewhere = transfers.finance_deposit_in_usd;
  const profitElsewhere = valueElsewhere.minus(start.finance_total_in_usd).minus(netTransfersElsewhere);
  return {
    profit: profit.toFixed(),
    /** Parts of the profit. Undefined if the server omits the values of the accounts. */
    parts: profitElsewhere.isNaN()
      ? undefined
      : { spot: profit.minus(profitElsewhere).toFixed(), elsewhere: profitElsewhere.toFixed() },
    ratio: startValue.greaterThan(0) ? profit.dividedBy(startValue).toFixed() : undefined,
  };
};
