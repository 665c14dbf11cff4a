import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { useHasPriceRisen } from '@/bot/copy/recentRise';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { toast } from '@/component/toast/toast';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { coinName } from '@/market/pair/coinName';
import { CopyHeader } from './CopyHeader';
import { CopyUnavailable } from './CopyUnavailable';
import { LeaderSettings } from './LeaderSettings';
import { useCopyState } from './useCopyState';

interface Props {
  bot: PublishedBot;
  /** The original's record, with its settings. */
  record: DualAutoBotOrder;
}

/** Copies a dual investment bot. The result is an independent bot: its form opens with the settings of the original. */
export const CopyDualBot = ({ bot, record }: Props) => {
  const st = useStr();
  const { base } = bot.order;
  const hasRisen = useHasPriceRisen(base);
  const state = useCopyState(bot);
  const copy = () =>
    void Promise.all([import('@/earn/screens/dual/create/openers'), loadTexts('earn')]).then(
      ([{ startStrategy }]) => startStrategy({ from: record, copyFrom: bot.id }),
      () => toast(st('view_failed')),
    );
  // While `state` is loading, this shows only the header.
  if (state !== 'open') return <CopyUnavailable bot={bot} copyState={state} />;
  return (
    <FormFrame button={st('copy_dual_next')} onPress={copy}>
      <CopyHeader bot={bot} />
      {hasRisen && <HorizontalTips text={st('copy_dual_risen', { coin: coinName(base) })} />}
      <LeaderSettings bot={bot} />
    </FormFrame>
  );
};
