/*
 * Chooses between content, a loading indicator and an invitation to open an account, based on a
 * single account flag.
 */
import type { ReactNode } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LoadingView } from '@/component/loading/LoadingView';

const containerStyle = { paddingVertical: 48, paddingHorizontal: 24 };

/** Renders its children for users with a futures account; for others, the steps to open one. */
export const WithFuturesAccount = ({ children }: { children: ReactNode }) => {
  const st = useStr();
  // Has three states: undefined means not known yet. It is checked separately from false, so that
  // account holders aren't invited to open one during loading.
  const isOpen = useAccountInfo().isEnableManualAccount;
  if (isOpen) return children;
  if (isOpen === undefined) return <LoadingView size={24} style={containerStyle} />;
  return (
    <EmptyComponent
      drawing="candles"
      text={st('assets_futures_none')}
      buttonText={st('assets_futures_open')}
      onPress={() => navigate('CreateUnifiedPage')}
      style={containerStyle}
    />
  );
};
