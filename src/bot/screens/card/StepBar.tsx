import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { type BotInStep, stepProgress } from '@/bot/card/stuck';
import { FractionBar } from '@/component/progress/FractionBar';

/** Progress of a bot, or of a side of a hedge, that is starting or stopping. */
export const StepBar = ({ bot }: { bot: BotInStep }) => {
  const st = useStr();
  const { velkor } = useTheme();
  const share = stepProgress(bot);
  return share !== undefined && <FractionBar share={share} label={st('bot_card_working')} color={velkor} />;
};
