import { type CustomAsset, isVirtualSymbol } from '@/futures/account/customAsset';

/** Smaller balances are rounding remainders: the account counts as empty. */
const dust = 1e-8;

/** Whether the account has more than demo money. An unknown balance (`NaN`) counts as funds. Undefined without an account. */
export const hasRealFunds = (asset: CustomAsset | undefined) =>
  asset?.balances.some(({ coin, assets }) => {
    const isEmpty = Number(assets) <= dust;
    return !isVirtualSymbol(coin) && !isEmpty;
  });
