import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { Drawing } from '@/component/drawing/Drawing';
import { InlineLoadError } from '@/component/loading/InlineLoadError';
import { lazyView } from '@/component/loading/lazyView';
import { RefreshBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { AssetsLink } from './AssetsLink';
import { showDepositSheet } from './walletSheets';

/** Skeleton while it is unknown whether the balance is empty, or a retry button after an error. */
const BalanceSkeletonOrError = () => {
  const st = useStr();
  const style = useStyle(styles);
  const hasFailed = useBalancesStale();
  return (
    <View style={style.balancePlaceholder}>
      {hasFailed ? (
        <InlineLoadError onRetry={RefreshBalancesFull} />
      ) : (
        <View role="status" aria-label={st('common_loading')} style={style.skeleton} />
      )}
    </View>
  );
};

const DepositSuggestion = () => (
  <Text style={useStyle(styles).headline}>{useStr()('home_first_deposit')}</Text>
);

/**
 * Shows a pending deposit, or else its children. Loaded on demand, as users with a balance don't need it. `fallback` is shown
 * while its code loads, `Problem` if that fails, and its prop `placeholder` while it requests the deposits.
 */
const { View: ComingDeposit } = lazyView(async () => (await import('./ComingDeposit')).ComingDeposit, {
  name: 'ComingDeposit',
  fallback: <BalanceSkeletonOrError />,
  Problem: DepositSuggestion,
});

/**
 * Replaces the empty balance by a suggestion to deposit, or by a pending deposit. Until `isBalanceLoaded`, the balance is only
 * known to have been empty the last time.
 */
export const FirstDeposit = ({ isBalanceLoaded }: { isBalanceLoaded: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { valueText } = useAmountFormatters();
  return (
    <View style={style.column}>
      <AssetsLink value={isBalanceLoaded ? valueText(0) : undefined} />
      <Drawing name="coins" scale={1.6} />
      <ComingDeposit placeholder={<BalanceSkeletonOrError />}>
        {isBalanceLoaded ? <DepositSuggestion /> : <BalanceSkeletonOrError />}
      </ComingDeposit>
      <VButton
        block
        type={VButtonType.primary}
        text={st('word_deposit')}
        onPress={() => showDepositSheet('home')}
        style={style.deposit}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { alignItems: 'center', paddingTop: 12, paddingBottom: 12 },
  headline: { ...font.figure, fontWeight: '600', color: t.accent, textAlign: 'center' },
  // As high as the headline.
  balancePlaceholder: { minHeight: 36, justifyContent: 'center' },
  skeleton: { width: 200, height: 28, borderRadius: corner.control, backgroundColor: t.fill },
  deposit: { alignSelf: 'stretch', marginTop: 24 },
}));
