import type { ReactNode } from 'react';
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { useAwaitsDeposit } from '../balances/firstDeposit';
import { useBalancesFull } from '../balances/fullBalance';
import { AccountBalance } from './AccountBalance';
import { FirstDeposit } from './FirstDeposit';

/** What the user has, or the way to have something; `children` follow below either. */
export const HomeBalance = ({ children }: { children: ReactNode }) => {
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  const isFirst = useAwaitsDeposit(snapshot);
  return (
    <View>
      {isFirst ? <FirstDeposit /> : <AccountBalance snapshot={snapshot} />}
      {children}
    </View>
  );
};
