import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { Drawing } from '@/component/drawing/Drawing';
import { InlineLoadError } from '@/component/loading/InlineLoadError';
import { lazyView } from '@/component/loading/lazyView';
import { RefreshBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { AssetsLink } from './AssetsLink';
import { showDepositSheet } from './walletSheets';

/** A retry button if the balance can't be loaded. */
const BalanceError = () => (useBalancesStale() ? <InlineLoadError onRetry={RefreshBalancesFull} /> : null);

/** Loaded on demand, as users with a balance don't need it. */
const { View: ArrivingDeposit } = lazyView(async () => (await import('./ArrivingDeposit')).ArrivingDeposit, {
  name: 'ArrivingDeposit',
});

/**
 * Suggests a deposit instead of showing an empty balance, or announces a pending one. Until `isBalanceLoaded`, the balance is
 * only known to have been empty the last time.
 */
export const FirstDeposit = ({ isBalanceLoaded }: { isBalanceLoaded: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { valueText } = useAmountFormatters();
  return (
    <View style={style.column}>
      <AssetsLink value={isBalanceLoaded ? valueText(0) : undefined} />
      <Drawing name="coins" scale={1.6} />
      {!isBalanceLoaded && <BalanceError />}
      <ArrivingDeposit />
      <VButton
        block
        type={VButtonType.primary}
        text={st('deposit_sheet_title')}
        onPress={() => showDepositSheet('home')}
        style={style.deposit}
      />
    </View>
  );
};

const styles = createStyles(() => ({
  column: { alignItems: 'center', paddingTop: 12, paddingBottom: 12 },
  deposit: { alignSelf: 'stretch', marginTop: 24 },
}));
