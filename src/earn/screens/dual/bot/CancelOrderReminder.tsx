import { useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { botLockKey, currentRoundEnd, isCloseRequested } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { canResume } from '@/earn/dual/bot/canResume';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { dualBotMenu } from '@/earn/views/dualBotMenu';

/** Notice that a bot will close, with a button to keep it running. */
export const CancelOrderReminder = ({ bot }: { bot: DualAutoBotOrder }) => {
  const { st, date } = useDualTexts();
  const theme = useTheme();
  const isBusy = useBusy(botLockKey(bot.hm_order_id));
  if (!isCloseRequested(bot)) return null;
  const end = currentRoundEnd(bot);
  const text = end
    ? st('dual_auto_order_will_close_tip_with_date', { date: date(end) })
    : st('dual_auto_order_will_close_tip');
  // After the payout of the last round, `current_invest` or its end is missing, and the close can no longer be cancelled.
  if (!bot.current_invest?.expire_time) return <HorizontalTips text={text} />;
  // A change is still being processed, which can take some seconds.
  if (isBusy || !canResume(bot))
    return <HorizontalTips text={text} icon={<LoadingRing size={16} color={theme.colorWarning} />} />;
  const resume = dualBotMenu(bot).find(({ key }) => key === 'resume');
  return <HorizontalTips text={text} buttonText={resume?.title} onButtonPress={resume?.run} />;
};
