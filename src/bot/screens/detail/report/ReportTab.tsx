import { ScrollView } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isWaiting } from '@/bot/card/life';
import type { TabProps } from '@/bot/detail/BotDetail';
import { isLockFund } from '@/bot/published/lockFund/checkIsGridV4Eb';
import { BotCard } from '../../card/BotCard';
import { OwnRange } from '../../card/BotRange';
import { NoteRow } from '../../change/describe/NoteRow';
import { LockFundReport } from '../../published/lockFund/LockFundReport';
import { detailOf } from '../botDetails';
import { CopiedBots } from '../copied/CopiedBots';
import { AboutBot } from './AboutBot';
import { BitfinexLendingLineChart } from './BitfinexLendingLineChart';
import { HedgeSides } from './HedgeSides';
import { HeldPosition } from './HeldPosition';
import { ProfitChart } from './ProfitChart';
import { usePerpetualFigures } from './usePerpetualFigures';

const charts = { profit: ProfitChart, rate: BitfinexLendingLineChart };

/** How a bot is doing: its card, its curve, and what else there is to know. */
export const ReportTab = ({ bot, isVisible }: TabProps) => {
  const style = useStyle(styles);
  const { curve, hasSides, position } = detailOf(bot);
  const Chart = isLockFund(bot) ? LockFundReport : curve && charts[curve];
  return (
    <ScrollView contentContainerStyle={style.report}>
      <BotCard id={bot.id} layout="overview" further={usePerpetualFigures(bot, isVisible)} Range={OwnRange} />
      {hasSides && <HedgeSides bot={bot} />}
      {position && bot.isRunning && <HeldPosition bot={bot} isVisible={isVisible} />}
      {Chart && !isWaiting(bot) && <Chart bot={bot} isVisible={isVisible} />}
      <CopiedBots bot={bot} />
      <NoteRow bot={bot} />
      <AboutBot bot={bot} />
    </ScrollView>
  );
};

const styles = createStyles(() => ({ report: { padding: 16, gap: 24 } }));
