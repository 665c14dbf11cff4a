import { type ReactNode, useEffect } from 'react';
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { useAwaitsDeposit } from '@/wallet/balances/firstDeposit';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { AccountBalance } from './AccountBalance';
import { FirstDeposit } from './FirstDeposit';

interface Props {
  /** Hears whether one is awaited, as soon as that is known. */
  onFirstDeposit: (isAwaited: boolean) => void;
  children: ReactNode;
}

/** What the user has, or the way to have something; `children` follow below either. */
export const HomeBalance = ({ onFirstDeposit, children }: Props) => {
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  const { isAwaited: isFirst, isSure } = useAwaitsDeposit(snapshot);
  useEffect(() => {
    if (isFirst !== undefined) onFirstDeposit(isFirst);
  }, [isFirst, onFirstDeposit]);
  return (
    <View>
      {isFirst ? <FirstDeposit isSure={isSure} /> : <AccountBalance snapshot={snapshot} />}
      {children}
    </View>
  );
};
