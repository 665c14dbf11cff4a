import { type ReactNode, useEffect } from 'react';
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { useNeedsFirstDeposit } from '@/wallet/balances/firstDeposit';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { AccountBalance } from './AccountBalance';
import { FirstDeposit } from './FirstDeposit';

interface Props {
  /** Called once it is known whether the user has never had a balance. */
  onFirstDeposit: (needsDeposit: boolean) => void;
  children: ReactNode;
}

/** The user's balance, or a suggestion for the first deposit, with `children` below. */
export const HomeBalance = ({ onFirstDeposit, children }: Props) => {
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  // Until the balance is loaded, `needsFirstDeposit` comes from the last visit.
  const { needsDeposit: needsFirstDeposit, isBalanceLoaded } = useNeedsFirstDeposit(snapshot);
  useEffect(() => {
    if (needsFirstDeposit !== undefined) onFirstDeposit(needsFirstDeposit);
  }, [needsFirstDeposit, onFirstDeposit]);
  return (
    <View>
      {needsFirstDeposit ? (
        <FirstDeposit isBalanceLoaded={isBalanceLoaded} />
      ) : (
        <AccountBalance snapshot={snapshot} />
      )}
      {children}
    </View>
  );
};
