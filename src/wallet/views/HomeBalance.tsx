import type { ReactNode } from 'react';
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { useAwaitsDeposit } from '../balances/firstDeposit';
import { useBalancesFull } from '../balances/fullBalance';
import { AccountBalance } from './AccountBalance';
import { FirstDeposit } from './FirstDeposit';

/** What the user has, or the way to have something; `children` are for those who have. */
export const HomeBalance = ({ children }: { children: ReactNode }) => {
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  if (useAwaitsDeposit(snapshot)) return <FirstDeposit />;
  return (
    <View>
      <AccountBalance snapshot={snapshot} />
      {children}
    </View>
  );
};
