import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { stepProgress } from '@/bot/card/stuck';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { FractionBar } from '@/component/progress/FractionBar';

/** Progress of a bot, or of a side of a hedge, that is starting or stopping. */
export const StepBar = ({ bot }: { bot: Pick<ExchangeOrder, 'isRunning' | 'innerStatus'> }) => {
  const st = useStr();
  const { primary } = useTheme();
  const share = stepProgress(bot);
  return share !== undefined && <FractionBar share={share} label={st('bot_card_working')} color={primary} />;
};
