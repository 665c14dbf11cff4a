/*
 * Decides what the sheet for a new loan shows: the form once the user is permitted to borrow and
 * there are coins to pledge, otherwise the reason why not. Permission comes first, so its loading
 * state and its error hide those of the coins.
 */
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LoadingView } from '@/component/loading/LoadingView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { refetchLoanPermission, useSLendCoins, useSLendPermission } from '@/earn/lending/loanOffers';
import { useLoanTexts } from './loanTexts';
import { TakeLoanForm } from './TakeLoanForm';

/** Takes out a USD loan with a coin as collateral. */
export default function TakeLoanSheet({ onDone }: { onDone: () => void }) {
  const { st } = useLoanTexts();
  /** True or false, an error text if loading failed, or an empty string while loading. */
  const permission = useSLendPermission();
  // Compared with `true`, as an error text would be truthy as well.
  const isAllowed = permission === true;
  const { coins, isLoading: areCoinsLoading } = useSLendCoins();
  if (isAllowed && coins.length) return <TakeLoanForm coins={coins} onDone={onDone} />;
  // The empty string must be checked before the other strings, or loading would appear as an error
  // with a retry button.
  const renderContent = () => {
    if (permission === '') return <LoadingView size={24} />;
    if (typeof permission === 'string')
      return <PageLoadingOrError isLoading={false} text={permission} onRetry={refetchLoanPermission} />;
    if (!isAllowed) return <EmptyComponent text={st('structured_lend_forbidden')} />;
    return areCoinsLoading ? <LoadingView size={24} /> : <EmptyComponent text={st('earn_list_none')} />;
  };
  return (
    <SheetFrame title={st('structured_lend_new')} onClose={onDone}>
      {renderContent()}
    </SheetFrame>
  );
}
