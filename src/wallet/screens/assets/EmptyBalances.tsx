/*
 * Picks one of three views from the state of `useArrivingDeposit`: placeholder rows, a notice that
 * leads to the history, or an invitation to deposit.
 */
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { useArrivingDeposit } from '@/wallet/history/arrivingDeposit';
import { showDepositSheet } from '@/wallet/views/walletSheets';

/** Shown without coins: suggests a deposit, or announces one that should arrive soon. */
export const EmptyBalances = () => {
  const st = useStr();
  const { arrivingAmount, isLoading } = useArrivingDeposit();
  // A known amount wins over `isLoading`, so loading again doesn't hide the notice. Without this
  // line, the suggestion to deposit could show briefly before an amount arrives.
  if (!arrivingAmount && isLoading) return <SkeletonRows />;
  // Both branches keep the order text, button text, action.
  const [text, buttonText, onPress] = arrivingAmount
    ? [
        st('deposit_coming', { amount: arrivingAmount }),
        st('deposit_coming_show'),
        () => navigate('dwHistory'),
      ]
    : [st('future_no_data'), st('deposit_sheet_title'), () => showDepositSheet('assets')];
  return (
    <EmptyComponent
      drawing="coins"
      {...{ text, buttonText, onPress }}
      style={{ paddingTop: 48, paddingHorizontal: 24 }}
    />
  );
};
