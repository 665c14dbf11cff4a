import { useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { botLockKey, isCloseRequested } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { isCloseProcessing } from '@/earn/dual/bot/canResume';
import { currentRoundEnd } from '@/earn/dual/bot/roundEnd';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { dualBotMenu } from '@/earn/views/dualBotMenu';

/** Notice that a bot will close, with a button to keep it running. */
export const CancelOrderReminder = ({ bot }: { bot: DualAutoBotOrder }) => {
  const { st, date } = useDualTexts();
  const theme = useTheme();
  const isBusy = useBusy(botLockKey(bot.hm_order_id));
  if (!isCloseRequested(bot)) return null;
  const closingTime = currentRoundEnd(bot);
  const text = closingTime
    ? st('dual_auto_order_will_close_tip_with_date', { date: date(closingTime) })
    : st('dual_auto_order_will_close_tip');
  // The server omits the last round or its end after the payout. The close can then no longer be cancelled.
  const isLastRoundPaid = !bot.current_invest?.expire_time;
  if (isLastRoundPaid) return <HorizontalTips text={text} />;
  if (isBusy || isCloseProcessing(bot))
    return <HorizontalTips text={text} icon={<LoadingRing size={16} color={theme.colorWarning} />} />;
  const resume = dualBotMenu(bot).find(({ key }) => key === 'resume');
  return <HorizontalTips text={text} buttonText={resume?.title} onButtonPress={resume?.run} />;
};
