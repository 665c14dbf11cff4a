import { useLocale } from '@/base/texts/translate';
import { issuers } from '@/card/issuers';
import type { CardIssuer } from '@/card/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useBalancesFull } from '@/wallet/balances/fullBalance';

/**
 * Total debt of the user's cards from an issuer in USDT, including cancelled ones. Undefined if there is no debt or it is unknown,
 * and while `isActive` is false, when no balances are requested.
 */
export const useCardDebt = (issuer: CardIssuer, isActive: boolean) => {
  const snapshot = useBalancesFull(useLocale(), isActive);
  // Despite its name, `bot_account` also contains the balances of cards.
  const group = snapshot?.bot_account?.detail?.find(({ type }) => type === issuers[issuer].balanceGroup);
  const debt = (group?.list ?? []).reduce(
    (sum, row) => ('coin' in row && row.debts ? sum.plus(new SafeDecimal(String(row.debts))) : sum),
    new SafeDecimal(0),
  );
  // Debts are negative amounts.
  return isActive && debt.lt(0) ? debt.abs().toFixed() : undefined;
};
