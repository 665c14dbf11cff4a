/*
 * Turns a share id into a loaded order for its children, or into a view of the loading,
 * unavailable or failed state.
 */
import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import type { SharedOrder } from '@/bot/create/sharedOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { BotUnavailable } from '@/bot/screens/components/BotUnavailable';
import { useShareInfoById } from '@/bot/share/useShareInfoById';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { errorReason } from '@/component/loading/errorReason';
import { FullScreenLoading } from '@/component/loading/LoadingView';

interface Props {
  shareId?: string;
  /** Shown while the bot loads. */
  skeleton?: ReactNode;
  children: (order: ExchangeOrder, info: SharedOrder) => ReactNode;
}

/** Loads a shared bot and renders its children with it. */
export const SharedBotLoader = ({ shareId, skeleton, children }: Props) => {
  const st = useStr();
  const { loading, shareInfo, errorMsg = '', error, isGone, retry } = useShareInfoById({ id: shareId });
  // This comes before the loading test, so a bot that is already there stays on screen if the hook
  // reports loading again.
  if (shareInfo?.parseOrder) return children(shareInfo.parseOrder, shareInfo);
  if (loading) return skeleton ?? <FullScreenLoading />;
  // A bot that is gone gets its own view without a retry, as opposed to the failure below, whose
  // button has a text only when `retry` exists.
  if (isGone) return <BotUnavailable text={errorMsg} />;
  return (
    <EmptyComponent
      text={errorMsg}
      reason={errorReason(error, st)}
      buttonText={retry && st('common_try_again')}
      onPress={retry}
      style={{ paddingTop: 96 }}
    />
  );
};
