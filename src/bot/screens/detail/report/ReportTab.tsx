/*
 * Puts together the report of a bot from sections that depend on its type and its state.
 * `detailOf` tells which chart the type has and whether it has sides or a position. The tab owns
 * the choice of the unit: `TotalProfitWithChart` changes it through `onUnit`, and `BotOverview`
 * receives the same `inDollars`, so that both follow one setting. `total` links them as well, as
 * its title tells the overview which figure is already shown above.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { hasNeverStarted } from '@/bot/card/botState';
import { presentationOf } from '@/bot/card/presentations';
import { totalFigure } from '@/bot/card/totalFigures';
import type { TabProps } from '@/bot/detail/BotDetail';
import { hasDollarValue } from '@/bot/detail/dollarProfit';
import { isLockFund } from '@/bot/published/lockFund/checkIsGridV4Eb';
import { isFigureVisible } from '@/bot/screens/card/CardFigures';
import { NoteRow } from '@/bot/screens/change/describe/NoteRow';
import { detailOf } from '@/bot/screens/detail/botDetails';
import { CopiedBots } from '@/bot/screens/detail/copied/CopiedBots';
import { LockFundReport } from '@/bot/screens/published/lockFund/LockFundReport';
import { AboutBot } from './AboutBot';
import { BitfinexLendingLineChart } from './BitfinexLendingLineChart';
import { BotOverview } from './BotOverview';
import { BotPosition } from './BotPosition';
import { HedgeSides } from './HedgeSides';
import { TotalProfitWithChart } from './TotalProfitWithChart';
import { usePerpetualFigures } from './usePerpetualFigures';

/** Performance of a bot and general information about it. */
export const ReportTab = ({ bot, isVisible }: TabProps) => {
  // Updates the formatted texts after a change of language.
  useLocale();
  const style = useStyle(styles);
  const { chart, hasSides, position } = detailOf(bot);
  const [prefersDollars, setPrefersDollars] = useState(false);
  // The preference is ignored, but not reset, while the bot has no dollar value.
  const inDollars = prefersDollars && hasDollarValue(bot);
  // Lock-fund grids, whose coin balance is part of their result, have a report of their own instead of the profit chart.
  const hasProfitChart = chart === 'profit' && !isLockFund(bot);
  const InterestChart = chart === 'rate' ? BitfinexLendingLineChart : undefined;
  // The report of lock-fund grids takes precedence over the interest chart. Both components accept
  // the same props, so the code below can render either, or nothing if this is undefined.
  const OtherReport = isLockFund(bot) ? LockFundReport : InterestChart;
  // Can be undefined. The block with the total is then left out, even if `totalFigure` has a
  // result.
  const presentation = presentationOf(bot);
  // Bots without a profit of their own show their first figure instead.
  const total = totalFigure(bot, inDollars) ?? presentation?.figures(bot).find(isFigureVisible);
  // `usePerpetualFigures` is a hook, although it is called among the props of `BotOverview`. That
  // element must therefore stay unconditional, as the order of hooks would otherwise change
  // between renders. The position needs a running bot, while the other report is shown for ended
  // bots too, provided that they ever started.
  return (
    <ScrollView contentContainerStyle={style.report}>
      {presentation && total && (
        <TotalProfitWithChart
          {...{ bot, isVisible, total, inDollars }}
          hasProfitChart={hasProfitChart}
          onUnit={setPrefersDollars}
        />
      )}
      <BotOverview
        id={bot.id}
        additionalFigures={usePerpetualFigures(bot, isVisible)}
        titleShownAbove={total?.title}
        inDollars={inDollars}
      />
      {hasSides && <HedgeSides bot={bot} />}
      {position && bot.isRunning && <BotPosition bot={bot} isVisible={isVisible} />}
      {OtherReport && !hasNeverStarted(bot) && <OtherReport bot={bot} isVisible={isVisible} />}
      <CopiedBots bot={bot} />
      <NoteRow bot={bot} />
      <AboutBot bot={bot} />
    </ScrollView>
  );
};

const styles = createStyles(() => ({ report: { padding: 16, gap: 24 } }));
