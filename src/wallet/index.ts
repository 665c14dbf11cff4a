// What the wallet offers to other areas.

export { useConvertUSDPriceToCurrency } from './balances/accountCurrency';
export { useBalanceTotalInfo, useGetTotalAssetUSD, useStrategyBalance } from './balances/accountTotals';
export { useAvailableBalance, useCoinBalance } from './balances/balanceHooks';
export { useUSDTDepositNavigate } from './coins/useUSDTDepositNavigate';
