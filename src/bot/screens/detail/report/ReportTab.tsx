import { ScrollView } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isWaiting } from '@/bot/card/life';
import type { TabProps } from '@/bot/detail/BotDetail';
import { BotCard } from '../../card/BotCard';
import { OwnRange } from '../../card/BotRange';
import { NoteRow } from '../../change/describe/NoteRow';
import { detailOf } from '../botDetails';
import { CopiedBots } from '../copied/CopiedBots';
import { AboutBot } from './AboutBot';
import { HedgeSides } from './HedgeSides';
import { ProfitChart } from './ProfitChart';
import { usePerpetualFigures } from './usePerpetualFigures';

/** How a bot is doing: its card, its curve, and what else there is to know. */
export const ReportTab = ({ bot, isVisible }: TabProps) => {
  const style = useStyle(styles);
  const { hasCurve, hasSides } = detailOf(bot);
  return (
    <ScrollView contentContainerStyle={style.report}>
      <BotCard id={bot.id} layout="overview" further={usePerpetualFigures(bot, isVisible)} Range={OwnRange} />
      {hasSides && <HedgeSides bot={bot} />}
      {hasCurve && !isWaiting(bot) && <ProfitChart bot={bot} isVisible={isVisible} />}
      <CopiedBots bot={bot} />
      <NoteRow bot={bot} />
      <AboutBot bot={bot} />
    </ScrollView>
  );
};

const styles = createStyles(() => ({ report: { padding: 16, gap: 24 } }));
